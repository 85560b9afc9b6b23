// Conditions about the player's account and the time.

/// <summary>Compares an attribute of the player, such as intelligence. Before the login it is -1.</summary>
[NotYetUsed("For quests that ask for an attribute of the player.")]
public sealed class CheckAttribute : ConditionTask
{
    public GraphValue<string> attributeDefId = "";
    public Comparison checkType;
    public GraphValue<int> valueB = 0;

    protected override bool OnCheck() => checkType.Holds(UserManager.Me?.GetAttributeValue(attributeDefId.Value ?? "") ?? -1, valueB.Value);
}

/// <summary>Whether a period of the calendar is open now, such as a weekend. It neither begins nor ends during a talk or a film.</summary>
public sealed class CheckCalendarAvailability : ConditionTask
{
    public string calendarName = "";
    [ChartDef("Calendar")] public string calendarDefId = "";

    public override string Info =>
        calendarDefId.Length == 0 ? "Check Calendar Availability - !!Needs Calendar Reference!!" : $"{calendarName} is available";

    protected override bool OnCheck() => calendarDefId.Length > 0
        && CalendarChartData.GetDefComponentWithDefID<AvailabilityDefComponent>(calendarDefId)?.chartDateAvailability
            .IsDateTimeAvailable(BusyHold.DateOfWorld) == true;
}

/// <summary>Holds only in graphs that say so, to skip something while developing.</summary>
public sealed class CheckInDebugMode : ConditionTask
{
    [Authored] private bool _inDebug;

    public override string Info => "Is the editor or game in debug mode";

    protected override bool OnCheck() => _inDebug;
}
