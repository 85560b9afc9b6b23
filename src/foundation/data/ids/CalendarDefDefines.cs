/// <summary>Ids of the calendar's periods, such as seasons and festivals.</summary>
public static class CalendarDefDefines
{
    /// <summary>
    /// Ids are written as text, the form that CalendarChartRef.defId takes. As constants they are
    /// copied into each assembly that uses them, so after a change those assemblies need a rebuild
    /// too.
    /// </summary>
    public const string EVERYDAY = "218";
    public const string TEST = "665";
    /// <summary>
    /// The ids don't follow the week: Saturday is 4551, Monday 4552, Sunday 4553 and Tuesday 4554.
    /// Adding a day's number to a first id would find the wrong entry, so pick the constant by its
    /// name.
    /// </summary>
    public const string EVERYSATURDAY = "4551";
    public const string EVERYMONDAY = "4552";
    public const string EVERYSUNDAY = "4553";
    public const string EVERYTUESDAY = "4554";
    public const string EVERYWEDNESDAY = "4555";
    public const string EVERYTHURSDAY = "4556";
    public const string EVERYFRIDAY = "4557";
    public const string REUSE = "5129";
    public const string FORESTSOCIAL01_CANDLELIGHTVIGIL_CANDLE = "5131";
    public const string TESTDELETEME = "5132";
    public const string TESTED = "7976";
    public const string FORESTSOCIAL01_FIXEDBRIDGE = "8940";
    public const string FORESTSOCIAL01_BROKENBRIDGE = "8942";
    public const string REDTUNDRASOCIAL01_KILLROOMSCENE = "8944";
    public const string REDTUNDRASOCIAL01_VERMINANDOWNER = "8945";
    public const string REDTUNDRASOCIAL01_BLOODERFLYANDOWNER = "8946";
    public const string DARU_CITYULMORA_AVAILABILITY = "10351";
    public const string DARU_DROWNEDGROVE_AVAILABILITY = "10352";
    public const string DARU_BROKENBAY_AVAILABILITY = "10353";
    public const string FORESTSOCIAL01_KOBOLDWHISKERSDISABLED = "14412";
    public const string FORESTSOCIAL01_TREEHOUSECOMPLETE = "18525";
    public const string FORESTSOCIAL01_POACHERBOATENABLED = "21112";
    public const string FORESTSOCIAL01_BADJOKEDISABLED = "22550";
    public const string SKYMERCHANT_FOREST = "28826";
    public const string SKYMERCHANT_REDTUNDRA = "28827";
    public const string SKYMERCHANT_SWAMP = "28828";
    public const string CUSTOMIZATIONLOCKDATE = "29757";
    /// <summary>
    /// Stages 1 to 4 run from 30346 to 30349, but stage 5 is 30416. Counting on from stage 1 would
    /// give 30350, so a loop over the stages has to list the ids.
    /// </summary>
    public const string QUEENSQUEST_MIDWAYPORTALSTAGE1 = "30346";
    public const string QUEENSQUEST_MIDWAYPORTALSTAGE2 = "30347";
    public const string QUEENSQUEST_MIDWAYPORTALSTAGE3 = "30348";
    public const string QUEENSQUEST_MIDWAYPORTALSTAGE4 = "30349";
    public const string QUEENSQUEST_MIDWAYPORTALSTAGE5 = "30416";
    public const string CLOSEDBETABADGEDATE = "32229";
}
