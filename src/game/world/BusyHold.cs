/// <summary>
/// Tells the server that the player is in the middle of a game, decorates or makes a film. Nobody can then ask them for a trade or invite them
/// into a party, and the start of a party's quest doesn't take them away. Each feature has a hold of its own, and takes and releases it in
/// pairs. In talks, and while they watch a film, players can still be asked.
/// </summary>
public struct BusyHold
{
    [CoreResetTarget] private static int _holds;

    /// <summary>When the player has begun the talk or film that they are in. Null if there is none.</summary>
    [CoreResetTarget] private static DateTime? _storyStart;

    /// <summary>A question from another player would end the photo mode in the middle of its film.</summary>
    [CoreResetTarget] private static BusyHold _photoFilm;

    private bool _isTaken;

    /// <summary>Whether the player is in the middle of something. Large games have a level of their own.</summary>
    public static bool IsPlayerBusy => _holds > 0 || RoomManager.instance.OrFail().CurrentLevelDef is { levelType: ELevelType.MINIGAME };

    /// <summary>For the server, players who come into a room aren't busy. After a lost connection, the game goes on in the new one.</summary>
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(static _ =>
        {
            if (_holds > 0 || _storyStart is not null)
                Tell();
        });
        CoreMessageManager.AddStaticListener<PhotoFilmMessage>(static film =>
        {
            if (film.IsRunning)
                _photoFilm.Take();
            else
                _photoFilm.Release();
        });
    }

    /// <summary>
    /// The date by which the calendar changes the world. It stands still during talks and films, so that nobody goes home in mid-sentence because a
    /// weekend is over.
    /// </summary>
    public static DateTime DateOfWorld => _storyStart ?? CoreDateUtils.Now;

    /// <summary>Notes whether the player is in a talk or watches a film.</summary>
    public static void NoteStory(bool isInStory)
    {
        if (_storyStart is not null == isInStory)
            return;
        _storyStart = isInStory ? CoreDateUtils.Now : null;
        Tell();
    }

    public void Take()
    {
        if (_isTaken)
            return;
        _isTaken = true;
        if (_holds++ == 0)
            Tell();
    }

    public void Release()
    {
        if (!_isTaken)
            return;
        _isTaken = false;
        if (--_holds == 0)
            Tell();
    }

    private static void Tell() => CoreMessageManager.SendMessage(new PlayerBusyMessage(
        _holds > 0 ? NotificationStatus.Minigame : _storyStart is not null ? NotificationStatus.Watching_Video : NotificationStatus.None));
}

/// <summary>The player has begun or ended something that nobody may interrupt, or is in another room meanwhile.</summary>
public class PlayerBusyMessage(NotificationStatus status) : Message
{
    public readonly NotificationStatus Status = status;
}
