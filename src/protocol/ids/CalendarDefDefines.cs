/// <summary>Ids of the calendar's periods, such as seasons and festivals.</summary>
public static class CalendarDefDefines
{
    /// <summary>
    /// Compare these ids with those of other calendar periods only. They are plain strings, so the
    /// compiler doesn't notice when an item's id is passed instead.
    /// </summary>
    public const string EVERYDAY = "218";
    [NotYetDefined] public const string TEST = "665";
    /// <summary>
    /// The ids of the weekdays don't follow the week: Saturday is 4551, Monday 4552, Sunday 4553
    /// and Tuesday 4554. So an id can't be computed from DayOfWeek, where Sunday is 0 and Monday 1,
    /// and needs an explicit choice.
    /// </summary>
    [NotYetDefined] public const string EVERYSATURDAY = "4551";
    [NotYetDefined] public const string EVERYMONDAY = "4552";
    [NotYetDefined] public const string EVERYSUNDAY = "4553";
    [NotYetDefined] public const string EVERYTUESDAY = "4554";
    [NotYetDefined] public const string EVERYWEDNESDAY = "4555";
    [NotYetDefined] public const string EVERYTHURSDAY = "4556";
    [NotYetDefined] public const string EVERYFRIDAY = "4557";
    [NotYetDefined] public const string REUSE = "5129";
    [NotYetDefined] public const string FORESTSOCIAL01_CANDLELIGHTVIGIL_CANDLE = "5131";
    [NotYetDefined] public const string TESTDELETEME = "5132";
    [NotYetDefined] public const string TESTED = "7976";
    /// <summary>
    /// The fixed and the broken bridge are two periods with their own ids, 8940 and 8942. Nothing
    /// here makes one the opposite of the other.
    /// </summary>
    [NotYetDefined] public const string FORESTSOCIAL01_FIXEDBRIDGE = "8940";
    [NotYetDefined] public const string FORESTSOCIAL01_BROKENBRIDGE = "8942";
    [NotYetDefined] public const string REDTUNDRASOCIAL01_KILLROOMSCENE = "8944";
    [NotYetDefined] public const string REDTUNDRASOCIAL01_VERMINANDOWNER = "8945";
    [NotYetDefined] public const string REDTUNDRASOCIAL01_BLOODERFLYANDOWNER = "8946";
    [NotYetDefined] public const string DARU_CITYULMORA_AVAILABILITY = "10351";
    [NotYetDefined] public const string DARU_DROWNEDGROVE_AVAILABILITY = "10352";
    [NotYetDefined] public const string DARU_BROKENBAY_AVAILABILITY = "10353";
    /// <summary>
    /// This name ends in DISABLED, while that of the poacher's boat ends in ENABLED. Look at the
    /// sense of each name before sharing a check between them.
    /// </summary>
    [NotYetDefined] public const string FORESTSOCIAL01_KOBOLDWHISKERSDISABLED = "14412";
    [NotYetDefined] public const string FORESTSOCIAL01_TREEHOUSECOMPLETE = "18525";
    [NotYetDefined] public const string FORESTSOCIAL01_POACHERBOATENABLED = "21112";
    [NotYetDefined] public const string FORESTSOCIAL01_BADJOKEDISABLED = "22550";
    [NotYetDefined] public const string SKYMERCHANT_FOREST = "28826";
    [NotYetDefined] public const string SKYMERCHANT_REDTUNDRA = "28827";
    [NotYetDefined] public const string SKYMERCHANT_SWAMP = "28828";
    [NotYetDefined] public const string CUSTOMIZATIONLOCKDATE = "29757";
    [NotYetDefined] public const string QUEENSQUEST_MIDWAYPORTALSTAGE1 = "30346";
    [NotYetDefined] public const string QUEENSQUEST_MIDWAYPORTALSTAGE2 = "30347";
    [NotYetDefined] public const string QUEENSQUEST_MIDWAYPORTALSTAGE3 = "30348";
    [NotYetDefined] public const string QUEENSQUEST_MIDWAYPORTALSTAGE4 = "30349";
    /// <summary>
    /// Breaks the row: stages 1 to 4 are 30346 to 30349, but stage 5 is 30416, not 30350. Adding
    /// the stage to a first id would fail here.
    /// </summary>
    [NotYetDefined] public const string QUEENSQUEST_MIDWAYPORTALSTAGE5 = "30416";
    public const string CLOSEDBETABADGEDATE = "32229";
}
