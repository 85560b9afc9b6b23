using System.Globalization;

/// <summary>Shows how far a timeline is, in seconds. A help for those who make films.</summary>
[ManagedBehaviourManager("CinematicManager")]
public class TimelineTime : ManagedBehaviour
{
    [Authored] private Label? _text;
    [Authored] private Director? _playableDirector;

    protected override void MUpdate()
    {
        base.MUpdate();
        if (_text.Exists() && _playableDirector.Exists())
            _text.Text = _playableDirector.Time.ToString(CultureInfo.InvariantCulture);
    }
}
