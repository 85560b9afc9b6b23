/// <summary>Plays a cutscene of the level and waits for its end. Goes on at once if there is none with this name.</summary>
public sealed class PlayCutscene : ActionTask
{
    public string cutsceneName = "";

    /// <summary>
    /// Where the player's creature stands from the beginning, so that it is in its place however the cutscene ends. Empty if it stays
    /// where it is.
    /// </summary>
    public Transform? playerStandsAt;

    /// <summary>Whether the cutscene shows how the creature walks there. It then stands there as soon as the view has left it.</summary>
    public bool playerWalks;

    /// <summary>Where the player's creature stands if a friend's creature is already in its usual place, the best place first.</summary>
    public Transform[] ifTaken = [];

    /// <summary>How long to wait for a cutscene whose scene still loads, in seconds.</summary>
    public float longestWait;

    private Cutscene? _playing;
    private float _left;
    private bool _hasBegun, _isOnItsWay;

    public override string Info => $"Play the cutscene {cutsceneName}";

    protected override void OnExecute()
    {
        _isOnItsWay = playerStandsAt.Exists();
        if (!playerWalks)
            Arrive();
        (_left, _hasBegun) = (longestWait, false);
        Begin();
        if (!_hasBegun && _left <= 0)
            EndAction();
    }

    private void Arrive()
    {
        if (!_isOnItsWay || !playerStandsAt.Exists())
            return;
        _isOnItsWay = false;
        _playing.OrNull()?.AvatarAutoMovement.OrNull()?.Stop();
        var place = Avatar_Local.IsFree(playerStandsAt.Position) ? playerStandsAt : FindRoom(1).OrNull() ?? playerStandsAt;
        Avatar_Local.instance.OrNull()?.Teleport(place.Position, place.Rotation);
    }

    private void Begin()
    {
        if (CinematicManager.instance.OrNull() is not { } manager || !manager.TryPlayCutscene(cutsceneName))
            return;
        (_playing, _hasBegun) = (manager.CurrentlyPlayingCutscene, true);
    }

    protected override void OnUpdate()
    {
        if (!_hasBegun && (_left -= Clock.DeltaTime) > 0)
            Begin();
        else if (_playing.OrNull() is not { IsShown: true } film)
            EndAction();
        else if (film.NormalizedPlaybackTime > 0 || film.PlaybackState != CutscenePlaybackState.Playing)
            Arrive();
    }

    /// <param name="number">1 for the first free place. Friends who look for one at the same moment take different ones.</param>
    private Transform? FindRoom(int number) =>
        ifTaken.Where(static place => Avatar_Local.IsFree(place.Position)).ElementAtOrDefault(number - 1);

    /// <summary>Also ends the cutscene if the graph is stopped.</summary>
    protected override void OnStop()
    {
        Arrive();
        // Friends who began the film at the same moment stand in the same place now.
        if (Avatar_Local.instance.OrNull() is { } player && player.CountAhead() is > 0 and int ahead && FindRoom(ahead).OrNull() is { } place)
            player.Teleport(place.Position, place.Rotation);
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
