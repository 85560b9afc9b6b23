/*
 * Shows one option and passes the user's input on to the dropdown that filled the row. The
 * dropdown calls Show with the row's index, and a click or submit hands that index back to Choose.
 */
namespace Tamsel.Engine;

/// <summary>One row in the open list of a dropdown.</summary>
public sealed class DropdownItem : Widget, IPointerClick, ISubmit, ICancel
{
    [Authored] private Label? _label;
    [Authored] private Picture? _picture;
    [Authored] private Graphic? _mark;

    /// <summary>
    /// Null until Show has run; until then, input does nothing.
    /// </summary>
    private Dropdown? _owner;
    private int _number;

    internal void Show(Dropdown owner, int number, DropdownOption option, bool isChosen)
    {
        (_owner, _number) = (owner, number);
        if (_label.Exists())
            _label.Text = option.text.ToString();
        if (_picture.Exists())
        {
            _picture.Sprite = option.sprite;
            // Without a sprite, the picture is switched off.
            _picture.Enabled = option.sprite is not null;
        }
        _mark.OrNull()?.FadeTo(isChosen ? 1 : 0);
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            OnSubmit();
    }

    public void OnSubmit() => _owner.OrNull()?.Choose(_number);
    public void OnCancel() => _owner.OrNull()?.Hide();
}
