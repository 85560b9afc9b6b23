/*
 * Follows one resident's party to the port and leaves it there, then returns to the island and
 * invites two residents: one whose answer comes as a notification, and one whose answer is a
 * question to accept. Find looks residents up by name among the registered avatars, Invite works
 * through the player card, and Arrived waits out a change of level. Party membership is read from
 * GroupTeamManager.currentGroupMembers, where null means no party and more than one member means
 * that somebody has joined.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Joins a resident's party, travels to the port with it, and comes back alone. Then invites two residents.</summary>
internal sealed class PartyTour : Tour
{
    private const string Friends = nameof(UI_Window_Social), Leader = "Bramble", Neighbour = "Juniper";

    /// <summary>
    /// Set before the journey and read at the port for the way back. Find can't be relied on there,
    /// as it knows only avatars registered at the moment.
    /// </summary>
    private static string _neighbour = "";

    internal override int Order => 57;

    /// <summary>
    /// Gives null when nobody of that name is registered, or while the avatar has no user yet.
    /// Steps that dereference the result come after one that waits for the resident.
    /// </summary>
    private static ActorBase? Find(string name) => ActorBase.RegisteredNetworkAvatars.FirstOrDefault(other => other.User?.Name == name);

    internal override IEnumerable<Step> Steps()
    {
        yield return new("the residents", static () => Find(Leader).Exists() && Find(Neighbour).Exists());
        yield return Step.Do("the way to the leader", static () =>
        {
            _neighbour = Find(Neighbour)!.User!.UUID;
            RelationshipManager.GoToPlayer(Find(Leader)!.User!.UUID);
        });
        // The leader may have been near before. The picture is black until the journey is over.
        yield return new("the arrival", static () => Avatar_Local.instance!.IsTransitionArriving);
        // The step before saw the transition begin; this one waits for its end, with the leader
        // less than 6 units away.
        yield return new("beside the leader", static () => Find(Leader).OrNull() is { } leader && !Avatar_Local.instance!.IsTransitionArriving
            && Vector3.Distance(leader.Transform.Position, Avatar_Local.instance.Transform.Position) < 6);
        yield return Step.Frames(60);
        yield return Step.Picture("party-invitation");
        // TryToJoin always returns true, so its negation is false and the step ends only by
        // membership. Its use here is the press, repeated at each check until the party has more
        // than one member.
        yield return new("a place in the party", static () => GroupTeamManager.currentGroupMembers is { Count: > 1 } || !TryToJoin());
        // No step here starts this journey: the party brings the visitor along, so the script only
        // waits for the port.
        yield return Arrived("the port, together", LevelDefDefines.MARKETPORT);
        yield return new("the leader", static () => Find(Leader).OrNull() is { BuildState: ActorBuildState.Built });
        yield return Step.Frames(60);
        yield return Step.Picture("party-port");

        yield return VisitorLegs.KeysOfTheWorld;
        yield return VisitorLegs.Tap(Key.P);
        yield return new("the friends", static () => CoreWindowManager.GetWindow(Friends).OrNull() is { IsOpen: true });
        yield return Step.Press($"{Friends}/PartyTab");
        yield return Step.Frames(60);
        yield return Step.Picture("party");
        yield return Step.Press($"{Friends}/LeavePartyButton");
        yield return new("the end of the party", static () => GroupTeamManager.currentGroupMembers is null);
        yield return Step.Do("the way back", static () => RelationshipManager.GoToPlayer(_neighbour));
        yield return Arrived("the island", LevelDefDefines.CITYULMORA);
        yield return new("the world", static () => !CoreWindowManager.GetWindow(Friends).Exists());
        foreach (var step in Invite(Neighbour))
            yield return step;
        // Any notification with the neighbour's name in a label counts as the answer; what it says
        // isn't checked.
        yield return new("the neighbour's answer", static () => Objects.All<UI_GameplayNotificationItem>().Exists(static note =>
            note.SceneObject.GetAllInChildren<KxTextLabel>().Exists(static label => label.Text.Contains(Neighbour))));
        yield return Step.Frames(5);
        yield return Step.Picture("party-refusal");
        // Leaders have a party of their own, and ask back.
        foreach (var step in Invite(Leader))
            yield return step;
        yield return new("the question", static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("party-question");
        yield return Step.Press($"{nameof(UI_Window_YesNoPopup)}/YesButton");
        yield return new("the leader's party", static () => GroupTeamManager.currentGroupMembers is { Count: > 1 });
        // Leaves the second party too, so that the tour ends without one.
        yield return Step.Do("the way out", GroupTeamManager.GroupTeamLeave);
        yield return new("the end of this party", static () => GroupTeamManager.currentGroupMembers is null);
    }

    /// <summary>
    /// Ends when the card has closed, not when the resident has answered. The caller waits for the
    /// answer, because it differs between the two residents.
    /// </summary>
    private static IEnumerable<Step> Invite(string name)
    {
        const string card = nameof(UI_Window_PlayerCard);
        yield return new(name, () => Find(name).Exists());
        yield return Step.Do("the card", () => UI_Window_PlayerCard.OpenWindow(Find(name)!.User!.UUID));
        yield return new("the card", static () => CoreWindowManager.GetWindow(card).OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture($"party-card-{name}");
        yield return Step.Press($"{card}/PartyButton");
        yield return new("the end of the card", static () => !CoreWindowManager.GetWindow(card).Exists());
    }

    /// <summary>Presses the button over the leader's head, if it can be seen now.</summary>
    private static bool TryToJoin()
    {
        // The leader or the bubble may be missing at this moment. Then nothing is pressed, and the
        // next check tries again.
        if (Find(Leader).OrNull()?.Bubble.OrNull() is { } bubble)
            Hand.Press($"{bubble.Name}/Join");
        return true;
    }

    /// <summary>
    /// The right level alone isn't enough: loading must be over, its screen gone, and the visitor's
    /// creature built and no longer arriving. A manager or creature that is absent during the
    /// change makes the check false instead of failing, and the wait lasts up to 60 seconds.
    /// </summary>
    private static Step Arrived(string what, string level) => new(what, () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } rooms && rooms.CurrentLevelDefID == level
        && !CoreLoadingManager.ProgressScreenIsVisible
        && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built, IsTransitionArriving: false }, 60);
}
