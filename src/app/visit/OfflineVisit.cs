/*
 * Strings together the legs of a visit that starts on the island and ends in the garden at home.
 * Steps joins its own iterators with those of other tours, and hasServer decides whether the quest
 * and shopping legs are among them. Each leg begins where the one before it stopped, so each has
 * to leave the world ready for walking and pressing again.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>
/// What the scripted player does in a game without any network: walk, talk, gather, look at the bag and the map, and go home. With a server,
/// they also begin a quest and go shopping.
/// </summary>
internal static class OfflineVisit
{
    private static readonly Vector3 _path = new(-5, 0, -25), _garden = new(0.5f, 0, -30);

    internal static IEnumerable<Step> Steps(bool hasServer)
    {
        yield return HomeTour.At("the island", LevelDefDefines.CITYULMORA);
        yield return VisitorLegs.KeysOfTheWorld;
        yield return Step.Picture("offline");
        yield return VisitorLegs.WalkTo("the beach", _path);
        // The order is talk, quests, gathering, bag, map, shops. Without a server, the empty lists
        // drop quests and shops and leave the rest in the same order.
        foreach (var step in Talk().Concat(hasServer ? new QuestsTour().Steps() : []).Concat(HarvestTour.Gather()).Concat(LookIntoBag())
            .Concat(new MapTour().Steps()).Concat(hasServer ? new ShopsTour().Steps() : []))
            yield return step;
        yield return Step.Press($"{nameof(UI_Window_HUD)}/SanctuaryButton");
        yield return HomeTour.At("home", LevelDefDefines.SANCTUARY);
        yield return VisitorLegs.WalkTo("the garden", _garden, Key.LeftShift);
        yield return Step.Picture("offline-home");
    }

    private static IEnumerable<Step> Talk()
    {
        // The room's conversation must exist before Enter is tapped, as the line said below needs
        // somewhere to go.
        yield return new("the room's conversation", static () => ChatManager.instance!.RoomConversation is not null);
        yield return VisitorLegs.Tap(Key.Enter);
        // Chatting alone isn't enough: until the focus takes keys, typed letters wouldn't reach
        // the line.
        yield return new("a line to write on", static () => UI_Window_Chat.isChatting && Focus.TakesKeys);
        foreach (var step in ChatTour.Say("Is anybody here?"))
            yield return step;
        yield return new("words over the creature", static () => Avatar_Local.instance!.Bubble.OrNull() is { IsInChatBubbleState: true });
        yield return Step.Picture("offline-chat");
        // Escape only ends the writing. The chat window stays, so it is closed by its button
        // afterwards.
        yield return VisitorLegs.Tap(Key.Escape);
        yield return new("keys that steer again", static () => !UI_Window_Chat.isChatting);
        yield return Step.Press($"{nameof(UI_Window_Chat)}/CloseButton");
    }

    private static IEnumerable<Step> LookIntoBag()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/InventoryButton");
        yield return new("the bag", static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Picture("offline-bag");
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/CloseButton");
        // Waits until the window is gone, not merely closing, before asking for the keys that
        // steer.
        yield return new("the world again", static () => !CoreWindowManager.GetWindow<UI_Window_Inventory>().Exists());
        yield return VisitorLegs.KeysOfTheWorld;
    }
}
