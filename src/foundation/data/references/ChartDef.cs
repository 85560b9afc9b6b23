using System.Diagnostics.CodeAnalysis;

/// <summary>A reference to a def. Content writes the def's name or id.</summary>
[Authored]
public class ChartDef : ITextForm<ChartDef>
{
    [Authored] private string _defID = "-1";
    private BaseDef? _def;

    public string DefID
    {
        get => _defID;
        set => _defID = value;
    }

    /// <summary>The def, looked up when first needed. If it is missing, each call looks again.</summary>
    public BaseDef? Def => _def ??= BaseDef.GetDef(_defID);

    public static implicit operator BaseDef?(ChartDef reference) => reference.Def;
    public static implicit operator string(ChartDef reference) => reference.DefID;

    static string ITextForm<ChartDef>.Spelling => "the id of a def";

    static bool ITextForm<ChartDef>.TryParse(string text, [MaybeNullWhen(false)] out ChartDef value)
    {
        value = new ChartDef { DefID = text.Trim() };
        return true;
    }
}
