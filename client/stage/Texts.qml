pragma Singleton
import QtQuick
import Ulvar.Stage

/// The texts for people: `text: Texts.of("Generic/Ok")`. They follow the language.
QtObject {
    function of(term: string): string {
        return SpokenLanguage.name ? SpokenLanguage.translate(term) : "";
    }
    /// Puts a part of a text into a colour; `</font>` ends it.
    function colorTag(color: color): string {
        return SpokenLanguage.colorTag(color);
    }
}
