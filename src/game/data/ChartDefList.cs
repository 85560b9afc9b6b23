/// <summary>References to defs by their ids.</summary>
[Authored]
public partial class ChartDefList
{
    [Authored] private List<string> _defIDs = [];

    public List<string> DefIDs
    {
        get => _defIDs;
        set => _defIDs = value;
    }
}
