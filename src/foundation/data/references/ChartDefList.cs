using System.Diagnostics.CodeAnalysis;

/// <summary>References to several defs. Content writes their names or ids, with spaces in between.</summary>
[Authored]
public class ChartDefList : ITextForm<ChartDefList>, IEnumerable<BaseDef>
{
    [Authored] private List<string> _defIDs = [];
    private List<BaseDef>? _defs;

    public ChartDefList() { }

    public ChartDefList(List<string> inDefIDs) => _defIDs = inDefIDs;

    public List<string> DefIDs
    {
        get => _defIDs;
        set => _defIDs = value;
    }

    /// <summary>The defs, looked up once. Ids without a def are left out.</summary>
    public List<BaseDef> Defs => _defs ??= BaseDef.GetDefs(_defIDs);

    /// <summary>The first component of class <typeparamref name="T"/> of each def; null where a def has none.</summary>
    public List<T?> DefComponents<T>() where T : class => [.. Defs.Select(def => def.GetComponent<T>())];

    public int Count => Defs.Count;
    public BaseDef this[int index] => Defs[index];

    public IEnumerator<BaseDef> GetEnumerator() => Defs.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static string ITextForm<ChartDefList>.Spelling => "ids of defs, such as 12 407";

    static bool ITextForm<ChartDefList>.TryParse(string text, [MaybeNullWhen(false)] out ChartDefList value)
    {
        value = new ChartDefList([.. text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)]);
        return true;
    }
}
