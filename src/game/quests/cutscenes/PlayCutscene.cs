/// <summary>Plays a cutscene of the level and waits for its end. Goes on at once if there is none with this name.</summary>
public sealed class PlayCutscene : ActionTask
{
    public string cutsceneName = "";

    /// <summary>
    /// Where the player's creature stands from the beginning, so that it is in its place however the cutscene ends. Empty if it stays
    /// where it is.
    /// </summary>
    public Transform? playerStandsAt;

    private Cutscene? _playing;

    public override string Info => $"Play the cutscene {cutsceneName}";

    protected override void OnExecute()
    {
        if (playerStandsAt.Exists())
            Avatar_Local.instance.OrNull()?.Teleport(playerStandsAt.Position, playerStandsAt.Rotation);
        if (CinematicManager.instance.OrNull() is { } manager && manager.TryPlayCutscene(cutsceneName))
            _playing = manager.CurrentlyPlayingCutscene;
        if (!_playing.Exists())
            EndAction();
    }

    protected override void OnUpdate()
    {
        if (_playing.OrNull()?.PlaybackState != CutscenePlaybackState.Playing)
            EndAction();
    }

    /// <summary>Also ends the cutscene if the graph is stopped.</summary>
    protected override void OnStop()
    {
        if (_playing.Exists())
            _playing.TryCancel();
        _playing = null;
    }
}

/// <summary>True once a cutscene has reached a certain time. Its characters use this to wait for their part.</summary>
public sealed class CutsceneHasReached : ConditionTask
{
    public string cutsceneName = "";
    public float seconds;

    public override string Info => $"{cutsceneName} has played for {seconds} s";

    protected override bool OnCheck() => CinematicManager.instance.OrNull()?.CurrentlyPlayingCutscene.OrNull() is { } playing
        && playing.CutsceneName == cutsceneName && playing.NormalizedPlaybackTime * playing.TotalTime >= seconds;
}
