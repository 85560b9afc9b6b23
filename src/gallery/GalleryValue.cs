/*
 * Writes a value as a percentage into a label and, if there is a dial, fills it to match.
 */
using System.Globalization;
using Tamsel.Engine;

/// <summary>Shows a control's value next to it.</summary>
public sealed class GalleryValue : Behaviour
{
    [Authored] private Label _label;
    [Authored] private Picture? _dial;

    [Callable]
    public void Show(float value)
    {
        // The percent sign in the format multiplies by 100, so 0.35 becomes "35 %".
        _label.Text = value.ToString("0 %", CultureInfo.InvariantCulture);
        if (_dial.Exists())
            _dial.FillAmount = value;
    }
}
