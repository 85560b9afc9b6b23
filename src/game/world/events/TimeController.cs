/// <summary>Turns the server's time of day into the angles of a clock's hands. They step with each second, minute, hour and day.</summary>
[ManagedBehaviourManager("NetworkManager")]
public class TimeController : ManagedBehaviour
{
    private static TimeController? _instance;

    /// <summary>Made when the first clock asks for it.</summary>
    public static TimeController instance => _instance.Exists() ? _instance : _instance = new SceneObject("TimeController").Add<TimeController>();

    public float secondRotation { get; private set; }
    public float minuteRotation { get; private set; }

    /// <summary>Once round in a day.</summary>
    public float hourRotation { get; private set; }

    /// <summary>Once round in a week, from Sunday on.</summary>
    public float dayRotation { get; private set; }

    protected override void MUpdate()
    {
        base.MUpdate();
        var now = CoreDateUtils.Now;
        secondRotation = now.Second / 60f * 360;
        minuteRotation = now.Minute / 60f * 360;
        hourRotation = now.Hour / 24f * 360;
        dayRotation = (int)now.DayOfWeek / 7f * 360;
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }
}
