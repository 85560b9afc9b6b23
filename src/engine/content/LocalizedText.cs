namespace Tamsel.Engine;

/// <summary>
/// A text in the player's language, or a literal one. In content: <c>@3551</c> is the text of that id, anything else is itself.
/// </summary>
[Authored]
public struct LocalizedText : ITextForm<LocalizedText>
{
    static string ITextForm<LocalizedText>.Spelling => "a text, or @ and the id of one";

    static bool ITextForm<LocalizedText>.TryParse(string text, out LocalizedText value)
    {
        value = text;
        return true;
    }

    /// <summary>Finds the text of an id in the current language; the game sets it.</summary>
    public static Func<string, string?>? Source { get; set; }

    [Authored] private string? _text;

    public LocalizedText(string? text) => _text = text;

    /// <summary>The text's id; empty for a literal.</summary>
    public readonly string Id => _text is ['@', >= '0' and <= '9', ..] ? _text[1..] : "";

    /// <summary>What is shown now. Ask again when the language changes.</summary>
    public override readonly string ToString() => Id is { Length: > 0 } id ? Source?.Invoke(id) ?? _text! : _text ?? "";

    public static implicit operator LocalizedText(string? text) => new(text);
}
