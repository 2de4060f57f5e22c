pragma Singleton
import QtQuick
import Ulvar.Stage

/// The texts that the user reads: `text: Texts.of("Generic/Ok")`. They change with the language.
QtObject {
    function of(term: string): string {
        return SpokenLanguage.name ? SpokenLanguage.translate(term) : "";
    }
    /// The opening tag that colours the text after it, until `</font>`.
    function colorTag(color: color): string {
        return SpokenLanguage.colorTag(color);
    }
}
