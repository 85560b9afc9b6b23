/*
 * Holds the text of a choice and an optional sprite; without one, the picture stays hidden.
 */
namespace Tamsel.Engine;

/// <summary>One choice of a dropdown.</summary>
[Authored]
public sealed class DropdownOption
{
    public LocalizedText text = new("");
    public Sprite? sprite;

    public DropdownOption() { }

    public DropdownOption(string text, Sprite? sprite = null) => (this.text, this.sprite) = (new LocalizedText(text), sprite);
}
