namespace Tamsel.Interaction.Tests;

/// <summary>The ring of light in Fernhollow, and the tears that it closes.</summary>
public class SpellTests : WorldTest
{
    [Fact]
    public void A_bolt_closes_a_tear_and_an_empty_ring_can_be_filled_again()
    {
        Arrive();
        SetDate(new DateOnly(2027, 5, 1));
        Travel(LevelDefDefines.FERNHOLLOW);
        var station = Objects.First<SpellBoltRefillStation>()!;
        var rift = Objects.All<MidwayRift>().MinBy(rift => Vector3.Distance(rift.Transform.Position, station.Transform.Position))!;
        var player = Avatar_Local.instance!;
        player.Transform.Position = station.Transform.Position + new Vector3(-3, 0.5f, -2);
        // An event begins on Saturdays. Players who can fly and have lit the lighthouse hear of it first.
        OnServer(() => Part<Tamsel.Server.PlayerQuests>().Give(Part<Tamsel.Server.Rooms>().All.Single().Players.Single(),
            QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 7));
        Until(static () => QuestManager.instance!.GetQuestCompleted(QuestDefDefines.QUEST_DARKLIGHTHOUSE));
        UserManager.Me!.ActiveAvatarLookItem!.info =
            BaseDef.GetDefComponent<ActorInfoDefComponent>(Gliding.Tests.UpdraftTests.WingedLook)!.serializedActorInfo!;
        station.OnInteract();
        Until(static () => Hand.Press("UI_Window_OkPopup/OkButton"), what: "the reason");
        Assert.Null(player.equippableManager.CurrentEquippable);
        QuestManager.instance!.SetQueensQuestEventIntroAvailable(1);
        Until(static () => !QuestManager.instance!.IsQueensQuestEventIntroAvailable);
        station.OnInteract();
        var ring = (SpellBoltContainer)player.equippableManager.CurrentEquippable!;
        Assert.Equal(5, ring.Count);
        Assert.NotNull(InteractionManager.instance!.FallbackInteraction);
        Run(1);

        // Otherwise the server would wait until the player could have come here.
        OnServer(() => Part<Tamsel.Server.Rooms>().All.Single().Players.Single().Moves.TooFar = 0);

        // Whoever fills the ring again in the moment of a hit must hit once more.
        Shoot(ring, rift.Transform.Position);
        Until(() => rift.interacting, 10, "the hit");
        station.Get<Interactable>()!.RequestInteraction(Interactable.EInteractableMessage.Start);
        Run(1);
        ring.Reload();

        // The second of two quick bolts hits before the server has answered the first one. Nobody else was there.
        var told = new List<string>();
        CoreMessageManager.AddListener<NotificationSentMessage>(message => told.Add(message.notification.Text));
        int before = CountFinds();
        OnServer(() =>
        {
            for (int i = 0; i < 50; i++)
            {
                if (i is 0 or 10)
                    Shoot(ring, rift.Transform.Position);
                GameLoop.Frame(FrameSeconds);
            }
        });
        Until(() => rift.isSnoozing && CountFinds() > before, 10, "the find");
        Run(0.2f);
        Assert.DoesNotContain("Somebody else was faster.", told);
        Assert.Equal(3, ring.Count);
        Assert.True(InteractionManager.instance!.CanInteract);

        // The button of the HUD throws, too. News that the date brings may lie over it.
        Until(static () =>
        {
            CoreWindowManager.CloseWindow<UI_Window_OkPopup>();
            return !InteractionManager.instance!.PrimaryInteractable.Exists() && Hand.Press("Here/InteractionButton");
        }, 10, "the button");
        Until(() => ring.Count == 2, 5, "the throw");

        while (ring.Count > 0)
            Shoot(ring, rift.Transform.Position + Vector3.UnitY * 40);
        Until(() => InteractionManager.instance!.FallbackInteraction is null, 10, "the last bolt");
        station.OnInteract();
        Assert.Equal(5, ring.Count);

        // Light also finds what is right in front of the player.
        var near = Objects.All<MidwayRift>().First(other => !ReferenceEquals(other, rift) && !other.isSnoozing);
        player.Teleport((near.Transform.Position with { Y = player.Transform.Position.Y }) - new Vector3(0, 0, 2.5f), Quaternion.Identity);
        TamselCamera.ForceSnapRecenter();
        Run(1);
        OnServer(() => Part<Tamsel.Server.Rooms>().All.Single().Players.Single().Moves.TooFar = 0);
        ring.Shoot();
        Until(() => near.interacting, 3, "the hit from nearby");

        // Whoever throws in a fall goes on falling.
        player.Teleport(player.Transform.Position + 30 * Vector3.UnitY, Quaternion.Identity);
        Until(() => player.AnimationInFalling, 3, "the fall");
        ring.Shoot();
        Run(0.3f);
        Assert.True(player.AnimationInFalling);

        // Whoever takes something else loses the ring.
        player.equippableManager.RegisterNewEquippable(new Stick());
        Run(0.2f);
        Assert.False(ring.Exists());
        Assert.Null(InteractionManager.instance!.FallbackInteraction);

        // A broken stone isn't on offer any more, although its mesh still lies there.
        var stone = Objects.First<RiftDebris>()!.Get<Interactable>()!;
        player.Teleport(stone.Transform.Position + new Vector3(0, 0.5f, -3), Quaternion.Identity);
        TamselCamera.ForceSnapRecenter();
        Run(1);
        OnServer(() => Part<Tamsel.Server.Rooms>().All.Single().Players.Single().Moves.TooFar = 0);
        stone.InteractImmediately();
        Until(() => ReferenceEquals(stone, InteractionManager.instance!.PrimaryInteractable), 10, "the finds");
        Until(() => !ReferenceEquals(stone, InteractionManager.instance!.PrimaryInteractable), 10, "the end of the offer");
    }

    private sealed class Stick : IEquippable
    {
        public void Unequip() { }
    }

    private static void Shoot(SpellBoltContainer ring, Vector3 target)
    {
        var view = PlayerCamera.instance!.CachedCameraSystem!.Transform;
        (view.Position, view.Rotation) = (ring.Transform.Position, Rotations.Look(target - ring.Transform.Position));
        ring.Shoot();
    }

    private static int CountFinds() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Ingredient)
        .Sum(static item => item.GetComponent<QuantityItemComponent>()?.value ?? 0);
}
