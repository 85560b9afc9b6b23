namespace Tamsel.Engine;

/// <summary>
/// A text in the player's language, or a fixed one. In content, <c>@3551</c> stands for the text with this id. Anything else is
/// a fixed text.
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

    /// <summary>Finds a text by its id in the current language. Set by the game.</summary>
    public static Func<string, string?>? Source { get; set; }

    [Authored] private string? _text;

    public LocalizedText(string? text) => _text = text;

    /// <summary>The id of the text. Empty for a fixed text.</summary>
    public readonly string Id => _text is ['@', >= '0' and <= '9', ..] ? _text[1..] : "";

    /// <summary>The text to show now. It can change with the language, so don't store it.</summary>
    public override readonly string ToString() => Id is { Length: > 0 } id ? Source?.Invoke(id) ?? _text! : _text ?? "";

    public static implicit operator LocalizedText(string? text) => new(text);
}
