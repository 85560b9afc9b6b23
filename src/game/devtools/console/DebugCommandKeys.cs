/*
 * Passes the up, down and tab keys to the command panel, as steps through its history and as
 * completion. OnKey returns true for presses of these keys and false for other events, releases
 * included.
 */
namespace Kx.Debug;

/// <summary>The keys of the command line that do more than edit the text.</summary>
public class DebugCommandKeys : BehaviourBase, IKeyHandler
{
    [Authored] private DebugCommandPanel _panel;

    public bool OnKey(in InputEvent key)
    {
        if (key.Kind != InputEventKind.KeyDown)
            return false;
        switch (key.Key)
        {
            case Key.UpArrow:
                _panel.GetPreviousCommand();
                return true;
            case Key.DownArrow:
                _panel.GetNextCommand();
                return true;
            case Key.Tab:
                _panel.CompleteCommand();
                return true;
            default:
                return false;
        }
    }
}
