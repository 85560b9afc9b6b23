/*
 * Moves the quest to its last task on the server, walks to the lighthouse, and talks until the
 * cutscene starts. Alone, the tour takes pictures along the whole film; with others it takes one
 * at a quarter and then presses the skip button. Both ways meet at End, which also closes a film
 * that stays on its last picture, and the rewards are taken only after that.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Lights the lighthouse with its keeper, and watches the cutscene. Together with other tours, skips it after a while.</summary>
internal sealed class CutsceneTour : Tour
{
    private const string Quest = QuestDefDefines.QUEST_DARKLIGHTHOUSE;
    private const int LastTask = 6;

    internal override int Order => 46;

    /// <summary>
    /// Null when there is no manager as well as when no film plays, so callers need just one test.
    /// </summary>
    private static Cutscene? Playing => CinematicManager.instance.OrNull()?.CurrentlyPlayingCutscene.OrNull();

    /// <summary>Waits for the end of a film. If a last picture stays, goes on at once.</summary>
    internal static Step End => new("the end of the film", static () =>
    {
        // The film is still there but has stopped, so Enter is tapped at each check until it is
        // gone.
        if (Playing.OrNull() is { PlaybackState: not CutscenePlaybackState.Playing })
        {
            Hand.Hold(Key.Enter);
            Hand.LetGo(Key.Enter);
        }
        return !Playing.Exists();
    }, 120);

    internal override IEnumerable<Step> Steps()
    {
        yield return new("a quest", static () => QuestManager.instance!.PrimaryQuest is not null);
        yield return Step.Do("the last task", static () => Server!.SkipTo(UserManager.Me!.UUID, Quest, LastTask));
        // The skip happens on the server, so the tour waits until the player's own quest data
        // shows the task.
        yield return new("its objective", static () => QuestManager.instance!.ObjectiveOf(Quest, -1) == LastTask);
        foreach (var step in LandsTour.Run("the hill", "-2 -9  -6 -4  -6 2  -9 7.5"))
            yield return step;
        yield return VisitorLegs.WalkTo("the lighthouse", new Vector3(-11.6f, 0, 10));
        // The first answer would put off the light.
        foreach (var step in VisitorTalk.TalkToTheEnd(answer: "Answer1"))
            yield return step;
        yield return new("the cutscene", static () => Playing.Exists());
        yield return Step.Frames(12);
        yield return Step.Picture("film-walk");
        foreach (float time in IsAlone ? [0.1f, 0.3f, 0.5f, 0.66f, 0.78f, 0.95f] : new[] { 0.25f })
        {
            // A film that is already gone counts as reached, so the wait can't hang on a time that
            // will never come.
            yield return new($"{time:0%} of it", () => Playing.OrNull() is not { } film || film.NormalizedPlaybackTime >= time, 60);
            yield return Step.Picture($"film-{time * 100:00}");
        }
        if (!IsAlone)
        {
            yield return Step.Press("SkipButton");
            yield return Step.Press("UI_Window_YesNoPopup/NoButton");
        }
        // Holds for a film that stopped on its last picture and also for one that has already
        // vanished.
        yield return new("the last picture", static () => Playing.OrNull() is not { PlaybackState: CutscenePlaybackState.Playing });
        yield return Step.Frames(2);
        yield return Step.Picture("film-last");
        yield return End;
        yield return VisitorTalk.Listen();
        foreach (var step in QuestsTour.TakeRewards())
            yield return step;
        yield return Step.Picture("lit");
        foreach (var step in LandsTour.Run("the meadow", "-9 7.5  -6 2  -2 -8"))
            yield return step;
    }
}
