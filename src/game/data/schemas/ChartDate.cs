/// <summary>A window of dates, once or again and again.</summary>
[Authored]
public partial class ChartDate
{
    public DateTime? DateStartAsDateTime => null;
}
