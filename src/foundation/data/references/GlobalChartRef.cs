/// <summary>A scene's reference to one of the global values in <see cref="GlobalChartData"/>.</summary>
[Authored]
public class GlobalChartRef
{
    [RootSelector("Global", "GlobalChartData"), ChartDef("Global")] public string defId = "";
    private GlobalDefComponent? _globalDef;

    public GlobalDefComponent? globalDef => _globalDef ??= BaseDef.isValidDefID(defId)
        ? GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(defId, true)
        : null;
}

/// <summary>A scene's reference to an entry of the calendar, such as a season.</summary>
[Authored]
public class CalendarChartRef
{
    [RootSelector("Calendar", "CalendarChartData"), ChartDef("Calendar")] public string defId = "";
    private BaseDef? _baseDef;
    private AvailabilityDefComponent? _availabilityDefComponent;

    public BaseDef? baseDef => _baseDef ??= BaseDef.isValidDefID(defId) ? CalendarChartData.GetDefWithDefID(defId, true) : null;
    public AvailabilityDefComponent? availabilityDefComponent =>
        _availabilityDefComponent ??= baseDef?.GetComponent<AvailabilityDefComponent>();
}
