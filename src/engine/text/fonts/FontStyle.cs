/*
 * Style bits that combine; Bold and Italic together give 0 to 3, Font's index into its four faces.
 */
namespace Tamsel.Engine;

[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    Underline = 4,
    Strikethrough = 8,
}
