/// <summary>The axis around which a hand turns.</summary>
public enum ERotator { X = 0, Y = 1, Z = 2 }

/// <summary>A clock in a level that shows the server's time. All hands are optional.</summary>
public class TimeClock : ManagedBehaviour
{
    [Authored] private SceneObject? _secondHandPivot, _minuteHandPivot, _hourHandPivot, _dayHandPivot;
    [Authored]
    private ERotator _secondHandRotator = ERotator.Y, _minuteHandRotator = ERotator.Y,
        _hourHandRotator = ERotator.Y, _dayHandRotator = ERotator.Y;

    /// <summary>
    /// The angles that the hands have in the scene at the start. They count as the zero position,
    /// so a hand may be placed at a slant.
    /// </summary>
    private Vector3 _initialEulerSecondHand, _initialEulerMinuteHand, _initialEulerHourHand, _initialEulerDayHand;

    protected override void MStart()
    {
        base.MStart();
        // Has to run before the first Turn, which would otherwise count from zero instead of from
        // the placed angle.
        Begin(_secondHandPivot, "SecondHand", ref _initialEulerSecondHand);
        Begin(_minuteHandPivot, "MinuteHand", ref _initialEulerMinuteHand);
        Begin(_hourHandPivot, "HourHand", ref _initialEulerHourHand);
        Begin(_dayHandPivot, "DayHand", ref _initialEulerDayHand);
    }

    private static void Begin(SceneObject? pivot, string name, ref Vector3 initial)
    {
        if (!pivot.Exists())
            return;
        pivot.Name = name;
        initial = pivot.Transform.LocalAngles;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // The first access creates the controller. Its angles are 0 until its own first update, so
        // the hands may briefly stand at their initial angles.
        var time = TimeController.instance;
        Turn(_secondHandPivot, _secondHandRotator, _initialEulerSecondHand, time.secondRotation);
        Turn(_minuteHandPivot, _minuteHandRotator, _initialEulerMinuteHand, time.minuteRotation);
        Turn(_hourHandPivot, _hourHandRotator, _initialEulerHourHand, time.hourRotation);
        Turn(_dayHandPivot, _dayHandRotator, _initialEulerDayHand, time.dayRotation);
    }

    private static void Turn(SceneObject? pivot, ERotator rotator, Vector3 initial, float rotation)
    {
        if (!pivot.Exists())
            return;
        // Reads the current angles so that the two other axes stay as they are.
        var angles = pivot.Transform.LocalAngles;
        // Adds to the initial angle, not the current one, so nothing piles up over the frames:
        // placed at 30, the second hand stands at 30 + 90 = 120 after 15 seconds.
        angles[(int)rotator] = initial[(int)rotator] + rotation;
        pivot.Transform.LocalAngles = angles;
    }
}
