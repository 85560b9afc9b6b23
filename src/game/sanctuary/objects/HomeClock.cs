/// <summary>A clock with twelve hours. It shows the player's own time, as the map does.</summary>
public class HomeClock : ManagedBehaviour
{
    [Authored] private SceneObject _hourHand, _minuteHand;

    private int _shownMinute = -1;

    protected override void MUpdate()
    {
        base.MUpdate();
        int minute = (int)CoreDateUtils.Now.ToLocalTime().TimeOfDay.TotalMinutes;
        if (minute == _shownMinute)
            return;
        _shownMinute = minute;
        _hourHand.Transform.LocalAngles = new Vector3(0, 0, minute / 2f % 360);
        _minuteHand.Transform.LocalAngles = new Vector3(0, 0, minute % 60 * 6);
    }
}
