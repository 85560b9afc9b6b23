/// <summary>The notices of the news board, in their order.</summary>
public class ListDecreesResponse(IEnumerable<DecreeDefComponent> decrees)
{
    public readonly DecreeItem[] items = [.. decrees.Select(static decree => new DecreeItem(decree))];
}

/// <summary>Finds out which notices are on the news board now.</summary>
public static class DecreeSrvHandler
{
    private const int Delay = 500;

    public static async Task<ListDecreesResponse> RequestDecrees()
    {
        await Pause.Milliseconds(Delay);
        var list = Core.IsResetting ? null : ListChartData.GetDefWithDefID(ListDefDefines.DECREES)?.GetComponent<ListDefComponent>();
        return new ListDecreesResponse((list?.list.Defs ?? []).Where(IsOnBoard).Select(static def => def.GetComponent<DecreeDefComponent>())
            .OfType<DecreeDefComponent>());
    }

    private static bool IsOnBoard(BaseDef def) => def.GetComponent<AvailabilityDefComponent>()?.Dates is { } dates
        && (dates.UseDateStart || dates.UseDateEnd) && dates.IsAvailable;
}
