pragma Singleton
import QtQuick
import Ulvar.Stage

/// The texts that the user reads: `text: Texts.of("Generic/Ok")`. They change with the language.
QtObject {
    function of(term: string): string {
        return SpokenLanguage.name ? SpokenLanguage.translate(term) : "";
    }
    /// The text with the number in the form that the language has for it.
    function counted(term: string, number: int): string {
        return SpokenLanguage.name ? SpokenLanguage.translateCounted(term, number) : "";
    }
    /// The opening tag that colours the text after it, until `</font>`.
    function colorTag(color: color): string {
        return SpokenLanguage.colorTag(color);
    }
}
