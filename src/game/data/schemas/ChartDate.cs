/// <summary>A window of dates, once or again and again.</summary>
[Authored]
public partial class ChartDate
{
    public DateTime? DateStartAsDateTime => null;

    /// <summary>The window is open now; one without a start and an end always is.</summary>
    public bool IsAvailable => true;
}
