/*
 * Searches for a resident by name, follows them from their card, travels to them, marks them as a
 * favourite, and unfollows them again. Find does the typing and ends with the card open, which the
 * next presses need. Success is read from the game's own data, through Resident and IsFollowed,
 * and not only from the windows. The last part undoes the following, so the tour can be repeated.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Finds a resident by name, follows them, goes to them, and stops following them again.</summary>
internal sealed class FriendsTour : Tour
{
    /// <summary>
    /// These names serve twice: to look a window up in IsOpen, and as the start of the paths to its
    /// buttons.
    /// </summary>
    private const string Friends = nameof(UI_Window_Social), Card = nameof(UI_Window_PlayerCard), Search = nameof(UI_Window_FindPlayer);
    private const string Name = "Bramble";

    internal override int Order => 55;

    /// <summary>
    /// Searched anew at each use, because avatars come and go. The name must match exactly,
    /// including its case, and the result is null while the resident isn't registered.
    /// </summary>
    private static ActorBase? Resident => ActorBase.RegisteredNetworkAvatars.FirstOrDefault(static other => other.User?.Name == Name);
    /// <summary>
    /// False as well when the resident isn't there or has no user.
    /// </summary>
    private static bool IsFollowed => Resident.OrNull()?.User is { UUID: var uuid } && RelationshipManager.UserIsFollowed(uuid);

    private static bool IsOpen(string window) => CoreWindowManager.GetWindow(window).OrNull() is { IsOpen: true };

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/SocialButton");
        yield return new("the friends", static () => IsOpen(Friends));
        yield return Step.Press($"{Friends}/FindPlayerButton");
        foreach (var step in Find(Name))
            yield return step;
        yield return Step.Press($"{Card}/FollowToggle");
        yield return new("a friend", static () => IsFollowed);
        yield return Step.Frames(60);
        yield return Step.Picture("followed");
        yield return Step.Press($"{Card}/GoToButton");
        // Three things must hold: the card is gone, the friend is less than 6 units away, and the
        // visitor's own arrival is over. Distance alone could be met while the avatar is still
        // arriving.
        yield return new("the way to the friend", static () => !CoreWindowManager.GetWindow(Card).Exists() && Resident.OrNull() is { } friend
            && Vector3.Distance(friend.Transform.Position, Avatar_Local.instance!.Transform.Position) < 6
            && !Avatar_Local.instance.IsTransitionArriving);
        yield return Step.Frames(60);
        yield return Step.Picture("beside-a-friend");

        yield return VisitorLegs.KeysOfTheWorld;
        // The HUD button opened this window the first time. Here the P key does, and the same key
        // closes it at the end.
        yield return VisitorLegs.Tap(Key.P);
        yield return new("the friends", static () => IsOpen(Friends));
        yield return Step.Frames(30);
        yield return Step.Press($"{Friends}/FollowRow/Favorite");
        // The pattern looks at the first follow only. An empty list doesn't match, so the wait
        // goes on.
        yield return new("a favourite", static () => RelationshipManager.instance!.Follows is [{ isFavorite: true }, ..]);
        yield return Step.Frames(30);
        yield return Step.Press($"{Friends}/FollowRow");
        yield return Step.Frames(40);
        yield return Step.Picture("friends");
        // The next visit must start without friends, too.
        yield return Step.Press($"{Friends}/UnfollowButton");
        yield return Step.Press($"{nameof(UI_Window_YesNoPopup)}/YesButton");
        yield return new("nobody followed", static () => !IsFollowed);
        // The question must be gone before P is tapped, or the key could meet the popup instead of
        // the friends window.
        yield return new("the question to close", static () => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        yield return Step.Frames(20);
        yield return VisitorLegs.Tap(Key.P);
        yield return new("the friends to close", static () => !CoreWindowManager.GetWindow(Friends).Exists());
    }

    /// <summary>Types a name into the search, which is opening, until the card of this player is there.</summary>
    internal static IEnumerable<Step> Find(string name)
    {
        // The caller must already have pressed what opens the search, as this only waits for it.
        yield return new("the search", static () => IsOpen(Search));
        yield return Step.Press($"{Search}/NameField");
        yield return Step.Frames(4);
        yield return Step.Do("a name", () => Hand.Type(name));
        yield return Step.Frames(4);
        yield return VisitorLegs.Tap(Key.Enter);
        // No result is picked from a list: Enter alone has to bring up the card.
        yield return new("the card", static () => IsOpen(Card));
    }
}
