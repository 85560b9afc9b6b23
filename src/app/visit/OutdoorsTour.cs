using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Travels by the world map, and does what can be done in Fernhollow and on Ember Coast.</summary>
internal sealed class OutdoorsTour : Tour
{
    private static readonly Vector3 _digSpot = new(2.4f, 0, -32.6f), _spears = new(29.6f, 0, -30.6f);
    private static readonly Vector3 _hall = new(-27, 2, 9.4f), _stones = new(-24, 0, 30);

    /// <summary>How many metres beside the monster a spear may fly.</summary>
    private const float Aim = 0.7f;

    private static Avatar_Network? Neighbour => Objects.All<Avatar_Network>().Find(static avatar => avatar.User is not null);

    /// <summary>This tour comes after the one through all lands.</summary>
    internal override int Order => 111;

    internal override IEnumerable<Step> Steps()
    {
        if (IsAlone)
        {
            // A friend is on the world map.
            yield return new("a resident to follow", static () => Neighbour.Exists());
            yield return Step.Do("a friend", static () => RelationshipManager.FollowUser(Neighbour!.User!.UUID).FireAndForget());
            yield return new("a friend who is there", static () => RelationshipManager.instance!.Follows is [var friend, ..]
                && RelationshipManager.UserIsOnlineImmediate(friend.userUUID));
        }
        foreach (var step in Travel("Fernhollow", LevelDefDefines.FERNHOLLOW).Concat(Dig()).Concat(FindArch()))
            yield return step;
        // Together with other tours, the rest would take too long.
        var more = !IsAlone ? [] : TakeFromBasket().Concat(GoToTheHall()).Concat(OpenChest()).Concat(CloseRift())
            .Concat(Travel("EmberCoast", LevelDefDefines.EMBERCOAST)).Concat(Wash());
        foreach (var step in more.Concat(Travel("MarketPort", LevelDefDefines.MARKETPORT)))
            yield return step;
    }

    /// <summary>Opens the world map, looks at a land and goes there.</summary>
    private static IEnumerable<Step> Travel(string land, string levelDefId)
    {
        bool asks = RoomManager.instance!.CurrentLevelDef is { levelType: ELevelType.SOCIAL_EXPANSE };
        foreach (var step in Look(land))
            yield return step;
        // In a selected land, only its places and its name take clicks.
        yield return new($"the name of {land} to press", () => KxButton.AcceptsClicks
            && Objects.All<UI_WorldMapLevelButton>().Find(button => button.Name == land).OrNull()?.SceneObject.FindBelow("Label") is { } name
            && Hand.Press(name));
        if (asks)
            yield return Step.Press("YesButton");
        yield return LandsTour.At(land, levelDefId);
    }

    private static IEnumerable<Step> Look(string land)
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/WorldMapButton");
        yield return new("the world map", static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture($"world-{land}");
        yield return Step.Press($"Sheet/{land}");
        yield return Step.Frames(30);
        yield return Step.Picture($"land-{land}");
    }

    /// <summary>Takes what lies in the basket beside the signpost.</summary>
    private static IEnumerable<Step> TakeFromBasket()
    {
        int before = 0;
        yield return VisitorLegs.WalkTo("the signpost", new(4, 0, -38.6f), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the basket", new(6.4f, 0, -39.6f));
        yield return Step.Do("the ingredients until now", () => before = CountIngredients());
        yield return VisitorLegs.Use("what lies in the basket", () => CountIngredients() > before);
        yield return Step.Picture("basket");
    }

    /// <summary>Travels within the land.</summary>
    private static IEnumerable<Step> GoToTheHall()
    {
        foreach (var step in Look("Fernhollow"))
            yield return step;
        yield return Step.Press("fernhollow_hall");
        yield return new("the hall", static () => Vector3.Distance(Avatar_Local.instance!.Transform.Position, _hall) < 4
            && !Avatar_Local.instance.IsTransitionDeparting && !CoreWindowManager.GetWindow<UI_Window_QuickTravel>().Exists());
    }

    private static IEnumerable<Step> OpenChest()
    {
        var chest = Objects.Find("BronzeChest")!.Get<LockedChest>()!;
        yield return VisitorLegs.WalkTo("the pool", new(-32, 0, 7.6f));
        yield return VisitorLegs.WalkTo("the chest", chest.Transform.Position + new Vector3(1.4f, 0, 0.5f));
        yield return new("the offer to open it", () => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable.OrNull(), chest));
        yield return Step.Do("the key", static () => Hand.Hold(Key.E));
        yield return new("the lock", static () => QuickGamesBase.instance.Exists());
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
        foreach (var step in QuickGamesTour.OpenChest())
            yield return step;
        yield return new("the open chest", () => !QuickGamesBase.instance.Exists() && !HideHUDCommand.Hidden && chest.isSnoozing);
        yield return Step.Frames(30);
        yield return Step.Picture("chest");
    }

    /// <summary>Takes a ring of light from the old stones, and fires it at a tear.</summary>
    private static IEnumerable<Step> CloseRift()
    {
        var rift = Objects.All<MidwayRift>().OrderBy(static rift => Vector3.Distance(rift.Transform.Position, _stones)).First();
        yield return VisitorLegs.WalkTo("the pool", new(-32, 0, 7.6f), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the ridge", new(-31.6f, 0, 17), Key.LeftShift);
        // On some days, players must hear of an event first. Another tour listens to that.
        bool isEventNew = QuestManager.instance!.IsQueensQuestEventIntroAvailable;
        if (isEventNew)
            QuestManager.instance.SetQueensQuestEventIntroAvailable(1);
        foreach (var step in VisitorAim.FetchAndThrow("a closed tear", TakeLight, () => rift.Transform.Position, () => rift.isSnoozing))
            yield return step;
        yield return VisitorLegs.WalkTo("a stop", _stones);
        yield return Step.Picture("rift");
        if (isEventNew)
            QuestManager.instance.SetQueensQuestEventIntroAvailable(0);
    }

    private static IEnumerable<Step> TakeLight() =>
    [
        VisitorLegs.WalkTo("the old stones", _stones),
        VisitorLegs.Use("a ring of light", static () => VisitorAim.HasLight),
        Step.Frames(20),
        Step.Picture("light"),
    ];

    private static IEnumerable<Step> Dig()
    {
        int before = 0;
        yield return VisitorLegs.WalkTo("the path", new(0.4f, 0, -40), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the loose earth", _digSpot + new Vector3(-1.4f, 0, -0.6f));
        // From further away, something beside it may be nearer to the middle of the view.
        yield return VisitorLegs.WalkUntil("the offer to dig", _digSpot, static () =>
            InteractionManager.instance!.PrimaryInteractable.OrNull() is { isSocialExpanseDigSpot: true });
        yield return Step.Do("the key", () =>
        {
            before = CountIngredients();
            Hand.Hold(Key.E);
        });
        yield return new("the camera beside the creature", static () => !PlayerCamera.instance!.CachedCameraSystem!.Enabled);
        yield return Step.Frames(40);
        yield return Step.Picture("digging");
        yield return new("what was buried", () => CountIngredients() > before);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
        yield return new("the camera behind the creature", static () => PlayerCamera.instance!.CachedCameraSystem!.Enabled);
        yield return Step.Picture("dug");
    }

    /// <summary>Comes to a landmark, which is then on the map.</summary>
    private static IEnumerable<Step> FindArch()
    {
        yield return VisitorLegs.WalkTo("the Broken Arch", new(0.8f, 0, -28), Key.LeftShift);
        yield return new("the landmark", static () => Landmark.IsFound(Objects.Find("BrokenArch")!.Get<Landmark>()!.landmarkDefId));
        yield return new("its name", static () => Objects.Find("PlaceBanner")!.GetAllInChildren<KxTextLabel>()
            .Exists(static label => label.Text.Contains('·')));
        yield return Step.Frames(40);
        yield return Step.Picture("landmark");
    }

    /// <summary>Takes a sponge spear, and throws it at the monster near the path.</summary>
    private static IEnumerable<Step> Wash()
    {
        yield return VisitorLegs.WalkTo("the mud flats", new(22, 0, -32), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the spears", _spears);
        var monster = Objects.Find("MudMonster")!.Get<QuestMudMonster>()!;
        yield return new("a clean monster", () => ThrowAt(monster), 90);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
        yield return Step.Picture("washing");
        yield return VisitorLegs.WalkTo("the dry ground", new(28, 0, -32));
    }

    /// <summary>
    /// Takes the next step: fetches the spear, aims or throws. If the monster catches the visitor, this begins again with fetching the spear.
    /// </summary>
    internal static bool ThrowAt(QuestMudMonster monster)
    {
        if (monster.MoveState == QuestMudMonster.EMoveState.SpearHit)
            return true;
        Hand.LetGo(Key.E);
        var (me, spear) = (Avatar_Local.instance!.Transform, QuestSpear.OfPlayer);
        bool waits = CaughtPlayer.IsHeld || spear.Exists() && !spear.canLaunch;
        var target = waits ? me.Position : spear.Exists() ? monster.Transform.Position : _spears;
        bool isThere = VisitorLegs.WalkTo("the monster", target).Done();
        // The spear flies where the creature looks.
        bool aims = spear.Exists() && Vector3.Dot(me.Forward, target - me.Position) > 0
            && Vector3.Cross(me.Forward, target - me.Position).Length() < Aim;
        // A key that was held before there was something to take does nothing, so the visitor lets go of it now and then.
        if (!waits && (spear.Exists() ? aims : isThere && Clock.Time % 5 > 0.3))
            Hand.Hold(Key.E);
        return false;
    }

    private static int CountIngredients() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Ingredient)
        .Sum(static item => item.GetComponent<QuantityItemComponent>()?.value ?? 0);
}
