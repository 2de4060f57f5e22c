import QtQuick
import Ulvar.Foundation

LoadingScreen {
    NumberAnimation on progress { from: 0; to: 1; duration: 2000; loops: Animation.Infinite }
}
