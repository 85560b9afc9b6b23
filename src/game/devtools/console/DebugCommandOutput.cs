/*
 * Keeps the latest lines of output, up to _lineCount, and writes them all to the label again with
 * each Log.
 */
using System.Text;

namespace Kx.Debug;

/// <summary>The answers of commands. The oldest lines go when there are too many.</summary>
public class DebugCommandOutput : BehaviourBase
{
    [Authored] private int _lineCount = 200;
    [Authored] private Label _text;

    private readonly StringBuilder _stringBuilder = new();
    private readonly List<string> _lines = [];

    public IReadOnlyList<string> Lines => _lines;

    protected override void OnStart()
    {
        base.OnStart();
        _text.Text = "";
    }

    public void Log(string inLogText)
    {
        // One closing line break is dropped, or Split would add an empty line: "a\nb\n" gives a
        // and b.
        _lines.AddRange((inLogText.EndsWith('\n') ? inLogText[..^1] : inLogText).Split('\n'));
        // With a limit of 200, 203 lines lose their first 3. RemoveRange throws on a negative
        // count, hence the Max.
        _lines.RemoveRange(0, Math.Max(0, _lines.Count - _lineCount));
        _stringBuilder.Clear();
        foreach (string line in _lines)
            _stringBuilder.Append(line).Append('\n');
        _text.Text = _stringBuilder.ToString();
    }

    public void ClearLog()
    {
        _lines.Clear();
        _text.Text = "";
    }
}
