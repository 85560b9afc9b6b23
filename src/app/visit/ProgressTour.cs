/*
 * Brings the player close to a reward on the server, gathers berries until both the level and the
 * season's tier have gone up, then opens two gifts and walks through the season's windows. The
 * steps share the locals of one iterator: a step stores a value there and a later wait compares
 * with it, so their order matters. IsOpen and IsClosed make the waits around the windows.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Gathers the berries that are missing for a new level and a tier of the season, opens both gifts and looks at the season.</summary>
internal sealed class ProgressTour : Tour
{
    private const string Challenges = nameof(UI_Window_SeasonPassChallenges), Tiers = nameof(UI_Window_SeasonPass);

    /// <summary>After the other gathering on the island, when the berries are back.</summary>
    internal override int Order => 68;

    /// <summary>
    /// Looked up anew on each read, so it can be null, or another popup than a moment ago.
    /// </summary>
    private static UI_Window_ItemPopup? Gift => CoreWindowManager.GetWindow<UI_Window_ItemPopup>();
    private static ISeasonPass? Season => SeasonPassManager.instance!.SeasonPass;

    internal override IEnumerable<Step> Steps()
    {
        int level = 0, tier = 0;
        Task<bool>? load = null;
        yield return new("the season", static () => Season is not null);
        yield return Step.Do("nearly a level", () =>
        {
            Server!.BringNearReward(UserManager.Me!.UUID);
            load = SeasonPassManager.instance!.LoadSeasonPass();
        });
        // The step before has set the task by now. This wait keeps the tour from reading the tier
        // of the season as it was before the server's change.
        yield return new("the season as it is now", () => load!.IsCompleted);
        // The tour before this one may have brought a gift, too.
        yield return Visit.WithGifts(VisitorLegs.WalkTo("the wood", new Vector3(-5, 0, -8), Key.LeftShift));
        yield return Visit.WithGifts(VisitorLegs.WalkTo("the berries", new Vector3(-8.2f, 0, -2.2f)));
        yield return new("the offer to gather", static () => InteractionManager.instance!.PrimaryInteractable.Exists());
        // Both numbers are read just before the key goes down, to have a start to compare with.
        // From level 4 and tier 2, the wait below ends only at level 5 or more together with tier
        // 3 or more.
        yield return Step.Do("the time before", () =>
        {
            (level, tier) = (XPManager.instance!.PlayerLevel!.LevelNumber, Season!.CurrentTier!.TierNumber);
            Hand.Hold(Key.E);
        });
        yield return new("a new level and tier", () =>
            XPManager.instance!.PlayerLevel!.LevelNumber > level && Season!.CurrentTier!.TierNumber > tier);
        yield return Step.Do("the key let go", static () =>
        {
            // The key has been held through the whole wait, so it must be let go before the
            // windows are used.
            Hand.LetGo(Key.E);
            // Gifts would wait until the player has tried the keys on this card.
            Objects.First<UI_FirstSteps>().OrNull()?.BtnClicked_Close();
        });
        yield return Step.Frames(20);
        yield return Step.Picture("level-up");
        for (int gift = 0; gift < 2; gift++)
        {
            yield return new("a gift", static () => Gift.OrNull() is { IsOpen: true });
            if (gift == 0)
                yield return Step.Picture("gift");
            // Keeps the popup that is being closed. Gift could already give the popup of the
            // second gift, and the wait below would then look at the wrong one.
            var shown = Gift;
            yield return Step.Press($"{nameof(UI_Window_ItemPopup)}/ButtonA");
            yield return new("the gift to close", () => !shown.Exists() || !shown.IsOpen);
        }
        // The popup being gone isn't enough, as further gifts may still lie in the inventory. Both
        // must hold.
        yield return Visit.WithGifts(new("the gifts to be opened", static () => !Gift.Exists()
            && UserManager.Me!.Inventory.GetAllOfType(ItemType.Gift).Count == 0));
        yield return VisitorLegs.KeysOfTheWorld;
        yield return Step.Press($"{nameof(UI_Window_HUD)}/SeasonPassButton");
        yield return IsOpen<UI_Window_SeasonPassChallenges>();
        yield return Step.Frames(40);
        yield return Step.Picture("season-challenges");
        yield return Step.Press($"{Challenges}/TiersButton");
        yield return IsOpen<UI_Window_SeasonPass>();
        yield return Step.Frames(40);
        yield return Step.Picture("season-tiers");
        yield return Step.Do("the next tier", static () => UI_Window_SeasonPassTier.OpenWindow(Season!.CurrentTier!));
        yield return IsOpen<UI_Window_SeasonPassTier>();
        yield return Step.Frames(40);
        yield return Step.Picture("season-tier");
        yield return Step.Press($"{nameof(UI_Window_SeasonPassTier)}/CloseButton");
        yield return IsClosed<UI_Window_SeasonPassTier>();
        yield return Step.Press($"{Tiers}/CloseButton");
        yield return IsClosed<UI_Window_SeasonPass>();
        // The challenges have stayed open since the tiers were opened from them, so the windows
        // are closed in the reverse order: tier, tiers, challenges.
        yield return Step.Press($"{Challenges}/CloseButton");
        yield return IsClosed<UI_Window_SeasonPassChallenges>();
        yield return VisitorLegs.KeysOfTheWorld;
    }

    private static Step IsOpen<T>() where T : UI_Window =>
        new($"{typeof(T).Name} to open", static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true });

    /// <summary>
    /// Waits until the window no longer exists. One that exists but isn't open satisfies neither
    /// this nor IsOpen.
    /// </summary>
    private static Step IsClosed<T>() where T : UI_Window =>
        new($"{typeof(T).Name} to close", static () => !CoreWindowManager.GetWindow<T>().Exists());
}
