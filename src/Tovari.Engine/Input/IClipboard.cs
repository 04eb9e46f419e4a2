/*
 * Lets Input.ClipboardText read and replace copied text through whichever implementation
 * InputDevices.Clipboard holds.
 */
namespace Tovari.Engine;

internal interface IClipboard
{
    string Text { get; set; }
}
