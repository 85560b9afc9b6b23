using System.Diagnostics;
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plays the quick games at the fairground of the port. The first one it also loses.</summary>
internal sealed class QuickGamesTour : Tour
{
    /// <summary>The length of a frame while the visitor plays, however long it really takes. Nobody jumps in time during a hiccup.</summary>
    private const float FrameSeconds = 1 / 30f;

    private const int FramesBeforePicture = 45;

    /// <summary>Some games depend on luck too, so the visitor may need up to this many tries.</summary>
    private const int MostTries = 3;

    /// <summary>The longest time for one game, in seconds. On a busy machine, half a minute of play takes much longer.</summary>
    private const float LongestGame = 300;

    /// <summary>
    /// While the server measures the time of a game, the visitor may be at most twice as fast as a player. The server gives nothing for
    /// impossible wins.
    /// </summary>
    private static bool _isMeasured;

    internal override int Order => 113;

    internal override IEnumerable<Step> Steps()
    {
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            yield return Step.Do("the way to the port", () => RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT));
            yield return new("the port", static () =>
                RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
                && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);
        }
        yield return VisitorLegs.WalkTo("the square", new Vector3(2, 0, -9), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the fairground", new Vector3(13, 0, -4.5f), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the sign", new Vector3(17.6f, 0, -3));
        yield return new("the offer to play", () => InteractionManager.instance!.PrimaryInteractable is QuickGamesController);
        yield return Step.Picture("sign");
        foreach (var step in Choose("PatternRepeat").Concat(Ring(rightly: true)).Append(Step.Press("AgainButton")).Concat(Ring(rightly: false))
            .Concat(Leave("Lost")))
            yield return step;
        foreach (var step in PlayForLikes(nameof(Timing), new Vector3(22, 0, -3.7f)))
            yield return step;
        if (!IsAlone)
            yield break;
        (string Game, Vector3 Place)[] stands =
            [("PongPong", new(27, 0, -2.6f)), (nameof(MatchThree), new(31.4f, 0, -2.9f)), (nameof(Flappy), new(17.6f, 0, -7.2f))];
        foreach (var step in stands.SelectMany(static stand => PlayForLikes(stand.Game, stand.Place)))
            yield return step;
        yield return VisitorLegs.WalkTo("the sign again", new Vector3(17.6f, 0, -3));
        foreach (var step in QuickGamePlayer.All.SelectMany(PlayBoth))
            yield return step;
    }

    /// <summary>Wins a game where it stands. Unlike in the list, that brings likes.</summary>
    private static IEnumerable<Step> PlayForLikes(string game, Vector3 place)
    {
        int likes = 0;
        yield return VisitorLegs.WalkTo($"the place of {game}", place);
        yield return Step.Do("a look at the likes", () => likes = UserManager.Me!.Likes);
        // Until then, the key may still belong to something that the visitor has passed.
        yield return LandQuestsTour.GoUpTo($"the offer of {game}", () =>
            Objects.All<QuickGameStand>().MinBy(stand => Vector3.Distance(stand.Transform.Position, place))!.SceneObject);
        yield return VisitorLegs.Use("the game", static () => Hand.PointAt("PlayButton"));
        yield return Step.Press("PlayButton");
        long begun = 0;
        yield return Step.Do("a look at the clock", () => (_isMeasured, begun) = (true, Stopwatch.GetTimestamp()));
        yield return new("a moment of thought", () => Stopwatch.GetElapsedTime(begun) > TimeSpan.FromSeconds(2));
        foreach (var step in PlayUntil(QuickGamePlayer.All.Single(player => player.Name == game), wins: true).Concat(Leave($"{game}Likes")))
            yield return step;
        yield return new("the likes", () => UserManager.Me!.Likes > likes);
        yield return Step.Do("a deep breath", static () => _isMeasured = false);
    }

    /// <summary>Rings the bells that have rung before, or a wrong one.</summary>
    private static IEnumerable<Step> Ring(bool rightly)
    {
        yield return new("the bells", static () =>
            QuickGamesBase.instance.OrNull() is PatternRepeat { QuickGamesState: QuickGamesBase.EQuickGamesState.PLAYING }, 60);
        if (!rightly)
        {
            yield return new("a wrong bell", static () => Hand.Press(FindBells(isInPattern: false).First()));
            yield break;
        }
        yield return Picture("gameBells");
        for (int i = 0; i < 4; i++)
        {
            int next = i;
            yield return new($"bell {i + 1}", () => Hand.Press(FindBells(isInPattern: true).ElementAt(next)));
            yield return Step.Frames(5);
        }
        yield return new("the end", () => Hand.PointAt("DoneButton"));
        yield return Step.Frames(20);
        yield return Picture("gameWon");
    }

    /// <summary>The bells that ring, in their order, or the others.</summary>
    private static IEnumerable<SceneObject> FindBells(bool isInPattern) =>
        from bell in QuickGamesBase.instance!.SceneObject.GetAllInChildren<PatternRepeatObject>()
        where bell.patternIndex >= 0 == isInPattern
        orderby bell.patternIndex descending
        select bell.SceneObject;

    /// <summary>Wins a game. If it can be lost too, the visitor plays it once more.</summary>
    private static IEnumerable<Step> PlayBoth(QuickGamePlayer player)
    {
        foreach (var step in Choose(player.Name).Concat(PlayUntil(player, wins: true)))
            yield return step;
        if (player.CanLose)
        {
            foreach (var step in ShowEnd(player.Name).Append(Step.Press("AgainButton")).Concat(PlayUntil(player, wins: false)))
                yield return step;
        }
        foreach (var step in Leave(player.CanLose ? $"{player.Name}Lost" : player.Name))
            yield return step;
    }

    /// <summary>Plays a game until it has ended as the visitor wants.</summary>
    private static IEnumerable<Step> PlayUntil(QuickGamePlayer player, bool wins)
    {
        var wanted = wins ? QuickGamesBase.EQuickGamesResults.WIN : QuickGamesBase.EQuickGamesResults.LOSE;
        int tries = 0;
        do
        {
            if (tries > 0)
                yield return Step.Press("AgainButton");
            foreach (var step in Play(player, wins))
                yield return step;
        }
        while (QuickGamesBase.instance!.QuickGamesResults != wanted && ++tries < MostTries);
        yield return new($"{player.Name}: {wanted}", () => tries < MostTries, 1);
    }

    private static IEnumerable<Step> Play(QuickGamePlayer player, bool wins)
    {
        // After "Again", the old game is there for another moment.
        yield return new($"the begin of {player.Name}", static () =>
        {
            Hurry(QuickGamesBase.instance.Exists());
            return QuickGamesBase.instance.OrNull() is { QuickGamesState: QuickGamesBase.EQuickGamesState.PLAYING };
        }, 60);
        int frames = 0;
        yield return new($"the first moments of {player.Name}", () =>
        {
            if (IsDecided())
            {
                player.Hold();
                return true;
            }
            if (QuickGamesBase.instance.OrNull() is not { QuickGamesState: QuickGamesBase.EQuickGamesState.PLAYING } game)
                return false;
            player.Play(game, wins);
            // The picture is drawn before the game can be over.
            return ++frames == FramesBeforePicture;
        }, 120);
        yield return Picture($"game{player.Name}{(wins ? "" : "Lost")}");
        yield return PlayRest(player, wins);
    }

    private static Step PlayRest(QuickGamePlayer player, bool wins) => new($"the rest of {player.Name}", () =>
    {
        bool isOver = IsDecided();
        if (isOver)
            player.Hold();
        else if (QuickGamesBase.instance.OrNull() is { QuickGamesState: QuickGamesBase.EQuickGamesState.PLAYING } game)
            player.Play(game, wins);
        return isOver;
    }, LongestGame);

    private static IEnumerable<Step> ShowEnd(string picture)
    {
        yield return new("the end", () =>
        {
            Hurry(true);
            return Hand.PointAt("DoneButton");
        });
        yield return Wait();
        yield return Picture($"end{picture}");
    }

    private static IEnumerable<Step> Leave(string picture)
    {
        foreach (var step in ShowEnd(picture))
            yield return step;
        yield return Step.Press("DoneButton");
        yield return new("the world again", IsOver);
    }

    private static bool IsOver()
    {
        Hurry(false);
        return !QuickGamesBase.instance.Exists() && !HideHUDCommand.Hidden;
    }

    /// <summary>Opens the lock of a chest that the player has just turned to.</summary>
    internal static IEnumerable<Step> OpenChest() => Win(new LockPickingPlayer());

    /// <summary>Plays back the bell that the player has just rung.</summary>
    internal static IEnumerable<Step> AnswerBell() => [Step.Press("PlayButton"), .. Ring(rightly: true), Step.Press("DoneButton")];

    /// <summary>Calms the cinder that the player has just turned to.</summary>
    internal static IEnumerable<Step> CalmCinder() => Win(new DouseCinderPlayer());

    private static IEnumerable<Step> Win(QuickGamePlayer player) =>
        [Step.Press("PlayButton"), PlayRest(player, wins: true), Step.Press("DoneButton")];

    private static IEnumerable<Step> Choose(string game)
    {
        yield return VisitorLegs.Use("the list", () => Hand.PointAt($"Rows/{game}"));
        yield return Wait();
        yield return Picture("games");
        yield return Step.Press($"Rows/{game}");
        yield return new("the game", () => Hand.PointAt("PlayButton"));
        yield return Wait();
        yield return Picture($"start{game}");
        yield return Step.Press("PlayButton");
    }

    /// <summary>Whether the game is over. While it goes on, the visitor hurries.</summary>
    private static bool IsDecided()
    {
        var state = QuickGamesBase.instance.OrNull()?.QuickGamesState;
        Hurry(state == QuickGamesBase.EQuickGamesState.PLAYING);
        return state == QuickGamesBase.EQuickGamesState.RESULTS;
    }

    /// <summary>Lets the time run evenly, so that the visitor is never too late.</summary>
    private static void Hurry(bool hurries)
    {
        Clock.CaptureStep = hurries ? FrameSeconds : 0;
        FramePace.Hurries = hurries && !_isMeasured;
    }

    /// <summary>Draws the next frame and saves it. The game's time still runs evenly.</summary>
    private static Step Picture(string name)
    {
        var picture = Step.Picture(name);
        return picture with
        {
            Done = () =>
            {
                FramePace.Hurries = false;
                return picture.Done();
            },
        };
    }

    /// <summary>Waits until panels have opened.</summary>
    private static Step Wait()
    {
        int frames = 0;
        return new("the panel", () =>
        {
            Hurry(true);
            return ++frames == 20;
        });
    }
}
