using System.Text.Json;

namespace Kx.Debug;

/// <summary>The tab in which developers type commands. The up and down keys step through earlier ones, the tab key completes a name.</summary>
public class DebugCommandPanel : DebugPanel
{
    private const string COMMAND_HISTORY_KEY = "Debug_CommandHistory";

    [Authored] private bool clearCommandAfterExecution = true;
    [Authored] private DebugCommandOutput _output;

    private CommandHistorySerialized _commandHistory = new();
    private int _historyIndex = -1;

    protected override void OnEnable()
    {
        base.OnEnable();
        _inputField.Check = OnValidateCommand;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _inputField.Check = null;
    }

    public void OnOpen()
    {
        _inputField.Text = "";
        _commandHistory = CommandHistorySerialized.Read(Preferences.GetText(COMMAND_HISTORY_KEY));
        _inputField.Activate();
    }

    public void GetPreviousCommand() => ShowCommand(_historyIndex + 1);

    public void GetNextCommand() => ShowCommand(_historyIndex - 1);

    private void ShowCommand(int index)
    {
        if (index < 0 || index >= _commandHistory.commandList.Count)
            return;
        _historyIndex = index;
        Write(_commandHistory.commandList[^(index + 1)]);
    }

    internal void CompleteCommand() => Write(DebugConsole.Complete(_inputField.Text));

    private void Write(string text)
    {
        _inputField.Text = text;
        _inputField.MoveCaretToEnd();
    }

    /// <summary>Runs the command when Enter is pressed. The key that closes the console leaves no character.</summary>
    public char OnValidateCommand(string text, int charIndex, char addedChar)
    {
        if (addedChar != '\n')
            return addedChar == '`' ? '\0' : addedChar;
        if (clearCommandAfterExecution)
            _inputField.Text = "";
        if (text.Length == 0)
            return '\0';
        _commandHistory.commandList.Add(text);
        Preferences.Set(COMMAND_HISTORY_KEY, JsonSerializer.Serialize(_commandHistory));
        string answer = DebugConsole.ExecuteCommand(text);
        if (answer.Length > 0)
        {
            _output.Log(answer);
            snapToBottom = true;
        }
        _historyIndex = -1;
        return '\0';
    }

    public override void BtnClicked_Clear()
    {
        base.BtnClicked_Clear();
        _output.ClearLog();
    }
}

/// <summary>The commands that were typed, the oldest first.</summary>
public sealed class CommandHistorySerialized
{
    public List<string> commandList { get; set; } = [];

    /// <summary>Reads the commands of earlier days. Without any, or if they are damaged, the first one offered is "help".</summary>
    public static CommandHistorySerialized Read(string text)
    {
        try
        {
            if (text.Length > 0 && JsonSerializer.Deserialize<CommandHistorySerialized>(text) is { commandList: not null } history)
                return history;
        }
        catch (JsonException problem)
        {
            Dbg.LogWarning($"The history of commands is damaged, so it begins anew: {problem.Message}");
        }
        return new CommandHistorySerialized { commandList = ["help"] };
    }
}
