/// <summary>Computes the angles of clock hands from the server's time. The hands move in steps, not smoothly.</summary>
[ManagedBehaviourManager("NetworkManager")]
public class TimeController : ManagedBehaviour
{
    private static TimeController? _instance;

    /// <summary>Created when the first clock asks for it.</summary>
    public static TimeController instance => _instance.Exists() ? _instance : _instance = new SceneObject("TimeController").Add<TimeController>();

    public float secondRotation { get; private set; }
    public float minuteRotation { get; private set; }

    /// <summary>One turn per day.</summary>
    public float hourRotation { get; private set; }

    /// <summary>One turn per week, starting on Sunday.</summary>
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
