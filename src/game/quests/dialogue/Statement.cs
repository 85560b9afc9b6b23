using System.Text.RegularExpressions;

/// <summary>Something that a character says: a text of its own, or one that follows the player's language.</summary>
[Authored]
public partial class Statement
{
    [Authored] private string _text = "";
    [Authored] private SoundClip? _audio;
    [Authored] private string _meta = "";

    /// <summary>If true, the text is that of the definition, in the player's language.</summary>
    [Authored] private bool _localize;
    [Authored, ChartDef("Localization")] private string _defId = "";

    public Statement() { }
    public Statement(string text) => _text = text;
    public Statement(string text, SoundClip? audio) : this(text) => _audio = audio;
    public Statement(string text, SoundClip? audio, string meta) : this(text, audio) => _meta = meta;

    public string text
    {
        get
        {
            if (!_localize)
                return _text;
            string localized = LocalizationChartData.GetString(_defId);
            return ChatManager.instance.OrNull()?.ProcessEmojiChatCommands(localized) ?? localized;
        }
        set => _text = value;
    }

    public SoundClip? audio { get => _audio.OrNull(); set => _audio = value; }
    public string meta { get => _meta; set => _meta = value; }
    public bool localize { get => _localize; set => _localize = value; }
    public string defId { get => _defId; set => _defId = value; }

    /// <summary>A copy with the values of variables in place of their names in square brackets.</summary>
    public Statement BlackboardReplace(Blackboard bb)
    {
        string original = text;
        string filled = VariableName().Replace(original, match =>
        {
            string name = match.Groups[1].Value;
            return bb.Has(name) ? bb.Get<string>(name) ?? "" : match.Value;
        });
        // A text with values in it is final. Read from the definition again, it would show the names of the variables.
        return new Statement(filled, _audio, _meta) { _defId = _defId, _localize = _localize && filled == original };
    }

    public override string ToString() => text;

    [GeneratedRegex(@"\[([^\[\]]+)\]")]
    private static partial Regex VariableName();
}
