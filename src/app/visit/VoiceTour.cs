/*
 * Plays a voice call from beginning to end: it opens the call window, finds a resident's card,
 * calls, waits for an answer and for speech, then leaves and closes the window. Presses alternate
 * with waits, because a later button needs the window or state that an earlier press brings about.
 * The waits read the game's state anew at each check.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Calls a resident, who picks up and hums.</summary>
internal sealed class VoiceTour : Tour
{
    private const string Window = nameof(UI_Window_VoiceChat), Card = nameof(UI_Window_PlayerCard);
    private const string Name = "Pebble";

    internal override int Order => 57;

    private static TamselVoiceManager Voice => TamselVoiceManager.instance!;

    /// <summary>
    /// The first participant who isn't the player. Null while there is no list or the player is
    /// alone in it, which is what the wait for an answer relies on.
    /// </summary>
    private static VoiceParticipant? Other => Voice.GetParticipants()?.Values.FirstOrDefault(static participant => !participant.IsSelf);

    private static bool IsOpen(string window) => CoreWindowManager.GetWindow(window).OrNull() is { IsOpen: true };

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/VoiceChatButton");
        yield return new("the call window", static () => IsOpen(Window));
        yield return Step.Press($"{Window}/AddButton");
        foreach (var step in FriendsTour.Find(Name))
            yield return step;
        yield return Step.Frames(20);
        yield return Step.Picture("callCard");
        yield return Step.Press($"{Card}/CallButton");
        yield return new("somebody who picks up", static () => Other is not null);
        yield return new("humming", static () => Other is { SpeechDetected: true });
        yield return Step.Frames(20);
        yield return Step.Picture("call");
        yield return Step.Press($"{Window}/LeaveButton");
        yield return new("the end of the call", static () => !Voice.onCall);
        yield return Step.Press($"{Window}/CloseButton");
        // A window that no longer exists counts as closed, too, but one that is still closing
        // doesn't.
        yield return new("the window to close", static () =>
            CoreWindowManager.GetWindow(Window).OrNull() is not { IsOpen: true } and not { IsClosing: true });
    }
}
