/*
 * Plays the local player's part in using objects, with keys, clicks and taps, from the offer in
 * the prompt to the answer of the server. Most tests arrive, stand before an object so that the
 * manager offers it, then hold or press and wait for a window, an item or a hidden object.
 * Listeners on `CoreMessageManager` collect what the player is told; they are added before the
 * action, since earlier messages would be missed. Guests and a held connection produce the awkward
 * orders of messages: another player's action, a late answer or a lost race.
 */
using Tamsel.Protocol;
using EInteractableMessage = Interactable.EInteractableMessage;

namespace Tamsel.Interaction.Tests;

/// <summary>The player's actions on objects in the world.</summary>
public class InteractionTests : WorldTest
{
    private const string Berries = "42158";

    private static InteractionManager Manager => InteractionManager.instance!;

    /// <summary>
    /// Adds up all stacks of berries in the inventory and gives 0 if there are none, so tests can
    /// compare before and after.
    /// </summary>
    private static int Owned => UserManager.Me!.Inventory.GetAllOfType(ItemType.Ingredient).Where(item => item.defID == Berries)
        .Sum(item => item.GetComponent<QuantityItemComponent>()!.value);

    /// <summary>Puts the creature in front of an object and waits until the game offers to use that object.</summary>
    [Fact]
    public void Holding_the_key_gathers_berries()
    {
        Arrive();
        int before = Owned;
        var shown = new List<Notification>();
        CoreMessageManager.AddListener<NotificationSentMessage>(message => shown.Add(message.notification));
        var berries = Objects.Find("Berries")!;
        StandBefore(berries);

        // Nothing is gathered if the key is released too early.
        Hand.Hold(Key.E);
        Run(0.5f);
        Hand.LetGo(Key.E);
        // Keeps running after the key is up, so that a harvest that wrongly went on would still be
        // noticed.
        Run(2);
        Assert.Equal(before, Owned);

        Hand.Hold(Key.E);
        Until(() => Owned > before);
        Hand.LetGo(Key.E);
        // The message has to name the real gain: with 3 berries before and 5 now, its quantity
        // must be 2.
        Assert.Contains(shown, notification => notification.notificationType == NotificationType.Pickup && notification.baseDef!.defID == Berries
            && notification.quantity == Owned - before);
        // The manager has to let go of the bush too, or the prompt would still offer something
        // that is gone.
        Until(() => !berries.Active && !Manager.PrimaryInteractable.Exists());

        // They have grown again, and nobody picks them.
        string id = berries.Get<NetworkedObjectInfo>()!.uuid;
        OnServer(() => Part<Tamsel.Server.Rooms>().All.Single().Things.Single(thing => thing.Id == id).Rest(57));
        Until(() => berries.Active);
        Run(1);
        // The effect belongs to picking. It must not play just because the bush becomes active
        // again.
        Assert.False(berries.FindBelow("Loosened")!.Get<ParticleEffect>()!.IsPlaying);
    }

    [Fact]
    public void A_click_on_a_character_in_reach_talks_to_it_and_a_drag_turns_the_camera()
    {
        Arrive();
        var quill = Objects.Find("Quill")!.Get<ActorNPCSpawner>()!;
        Until(() => quill.actorSpawned.Exists());
        // Out of reach the character has no click action at all.
        Assert.Null(quill.OnClick);
        StandBefore(quill.SceneObject);
        Run(1);
        PointAt(quill);
        Hand.Hold(MouseButton.Left);
        Frames(2);
        // Moves the pointer 40 pixels aside while the button is down, which turns the press into a
        // drag.
        Hand.PointAt(Mouse.Position + new Vector2(40, 0));
        Until(static () => TamselCamera.MouseOrbitingActive);
        Hand.LetGo(MouseButton.Left);
        Run(1);
        // Letting go after a drag must not count as a click, and the camera must stop turning.
        Assert.False(UI_Window_Dialog.IsInstantiatedAndOpen || TamselCamera.MouseOrbitingActive);

        // The camera has turned, so the character is at another spot on the screen now.
        PointAt(quill);
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen);
    }

    /// <summary>
    /// Aims half a unit above the creature's feet, as seen by the camera at this moment. The
    /// character must have spawned already. Two frames let the game notice the new position before
    /// a button goes down.
    /// </summary>
    private static void PointAt(ActorNPCSpawner character)
    {
        var body = Camera.Main!.WorldToScreen(character.actorSpawned!.Transform.Position + Vector3.UnitY * 0.5f);
        Hand.PointAt(new Vector2(body.X, body.Y));
        Frames(2);
    }

    [Fact]
    public void One_click_too_many_on_the_speaker_does_not_begin_the_talk_again()
    {
        Arrive();
        var quill = Objects.Find("Quill")!.Get<ActorNPCSpawner>()!;
        Until(() => quill.actorSpawned.Exists());
        StandBefore(quill.SceneObject);
        Run(1);
        quill.OnClick!();
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen);
        // Presses the key in frames 0, 45, 90 and so on until the talk is over, which gives each
        // page time to react.
        for (int frame = 0; UI_Window_Dialog.IsInstantiatedAndOpen; frame++)
        {
            if (frame % 45 == 0)
                Press(Key.Space);
            Frames();
        }
        // Only a short pause: the next click stands for one that was meant for the talk that has
        // just closed.
        Run(0.3f);
        PointAt(quill);
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Run(1);
        Assert.False(UI_Window_Dialog.IsInstantiatedAndOpen);
    }

    /// <summary>
    /// Stands in for a shop and only counts how often it is used, so no window has to open.
    /// </summary>
    private sealed class Counter : Interactable
    {
        internal int Customers { get; private set; }

        public override void Interact() => Customers++;
    }

    /// <summary>The key has to be held at shops, but a click can't be. Something else may be ahead, too.</summary>
    [Fact]
    public void A_click_on_the_keeper_of_a_shop_opens_it()
    {
        const string openShop = "50030";
        Arrive();
        var keeper = Objects.Find("Quill")!;
        StandBefore(keeper);
        // Placed below the keeper, with the id of a shop, so the click has to find it through the
        // character.
        var counter = new SceneObject("Counter", keeper).Add<Counter>(static made => made.interactableDefId = openShop);
        Run(1);
        // Calls the click action directly. No key is held, and still the shop must be used,
        // exactly once.
        keeper.Get<ActorNPCSpawner>()!.OnClick!();
        Assert.Equal(1, counter.Customers);
    }

    [Fact]
    public void Whoever_takes_a_sketch_hears_it_and_reads_which_one()
    {
        const string gull = "50120";
        Arrive();
        var shown = new List<Notification>();
        CoreMessageManager.AddListener<NotificationSentMessage>(message => shown.Add(message.notification));
        var sketch = Objects.Find("SketchGull")!;
        StandBefore(sketch);
        // The server follows the player at the speed of a creature.
        Run(20);
        // The sketch is gone before a sound could load.
        Assert.Equal(SoundBankState.Loaded, TamselAudioManager.instance!.BankIsLoadedForEvent("event:/Sketches/Add1"));
        Hand.Hold(Key.E);
        // The key stays down until the sketch is gone, since an early release would end the
        // action.
        Until(() => !sketch.Active);
        Hand.LetGo(Key.E);
        Assert.Contains(shown,
            static notification => notification.notificationType == NotificationType.Pickup && notification.baseDef?.defID == gull);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Of_two_players_at_a_tin_one_gets_the_likes_and_both_a_word(bool isFirst)
    {
        Arrive();
        Notification? shown = null;
        string expected = isFirst ? "<b>Likes</b>" : "Somebody else was faster.";
        // Keeps the first message with the expected text. Others leave `shown` null, so the search
        // goes on.
        CoreMessageManager.AddListener<NotificationSentMessage>(message =>
            shown ??= message.notification.Text == expected ? message.notification : null);
        var tin = Objects.Find("BiscuitTin")!;
        string id = tin.Get<NetworkedObjectInfo>()!.uuid;
        StandBefore(tin);
        var guest = Visitor();
        Move(guest, tin.Transform.Position + Vector3.UnitX, 0);
        Run(3);
        // The guest begins first in both cases. It is therefore the finish, not the start, that
        // decides who gets the likes.
        guest.Send(XtCmd.WorldObjectActionStart, id);
        Expect(guest, XtCmd.WorldObjectActionStart);
        Run(1);

        Hand.Hold(Key.E);
        if (!isFirst)
        {
            // The guest finishes while the local player is in the middle of the hold, so the local
            // player's own finish comes too late.
            Until(() => tin.Get<Interactable>()!.interacting);
            guest.Send(XtCmd.WorldObjectActionFinish, id, "0");
        }
        Until(() => shown is not null);
        Hand.LetGo(Key.E);
        // The winner's message carries the 5 likes; the loser's has no quantity.
        Assert.Equal(isFirst ? 5 : null, shown!.quantity);
    }

    [Fact]
    public void Whoever_waits_long_for_berries_was_still_the_fastest()
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // Has to be set before `Arrive`, which connects to this address. From then on the game's
        // traffic runs through the link.
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        var told = new List<string?>();
        bool hasBerries = false, hasBegun = false;
        CoreMessageManager.AddListener<InteractableInteractedMessage>(_ => hasBegun = true);
        CoreMessageManager.AddListener<NotificationSentMessage>(message => told.Add(message.notification.Text));
        CoreMessageManager.AddListener<InventoryItemAddedEvent>(_ => hasBerries = true);
        StandBefore(Objects.Find("Berries")!);
        Run(3);
        Hand.Hold(Key.E);
        Until(() => hasBegun, what: "the server's consent");
        // Held only after the server has agreed to the start, so it is the result of the harvest
        // that gets stuck.
        line.IsHeld = true;
        Until(() => !Manager.CanInteract, what: "the end of the harvest");
        Hand.LetGo(Key.E);
        // A long silence, in which the client could take the missing answer for a lost race.
        Run(11);
        // The player tries it again.
        Hand.Hold(Key.E);
        Run(0.5f);
        // The old answer now arrives in the middle of the second try and has to be matched with
        // the first one.
        line.IsHeld = false;
        Until(() => hasBerries, what: "the berries");
        Run(3);
        Hand.LetGo(Key.E);
        Assert.DoesNotContain("Somebody else was faster.", told);
    }

    [Fact]
    public void Actions_of_other_players_do_not_start_the_own_action()
    {
        Arrive();
        var berries = Objects.Find("Berries")!;
        StandBefore(berries);
        var heard = new List<EInteractableMessage>();
        CoreMessageManager.AddListener<InteractableInteractedMessage>(message => heard.Add(message.InteractableMessage));
        // Makes the bush the object in use, so that a guest's message about the same bush could be
        // mistaken for the player's own.
        Manager.CurrentInteractable = berries.Get<Interactable>();

        var guest = Visitor();
        guest.Send(XtCmd.WorldObjectActionStart, "island_berries");
        Expect(guest, XtCmd.WorldObjectActionStart);
        guest.Send(XtCmd.WorldObjectActionCancel, "island_berries");
        Expect(guest, XtCmd.WorldObjectActionCancel);
        Run(0.3f);
        Assert.Empty(heard);
        // The own request still has to be heard. Without this, the empty list above could also
        // mean that nothing is ever reported.
        Manager.RequestInteraction(EInteractableMessage.Start);
        Until(() => heard.Contains(EInteractableMessage.Start));
    }

    /// <summary>On slow machines and with touchpads, a click begins and ends within one frame.</summary>
    [Theory]
    [InlineData("Face", false)]
    [InlineData("Face", true)]
    [InlineData("Key", false)]
    public void A_quick_click_or_tap_on_the_prompt_begins_a_talk(string part, bool isTouched)
    {
        Arrive();
        TouchTrial.IsOn = isTouched;
        StandBefore(Objects.Find("Quill")!);
        Run(0.5f);
        // Presses and releases at once, so a prompt that only looks at whether the button is down
        // in a frame could miss it.
        Press("InteractionPrompt/" + part);
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen, 5, "the talk");
    }

    [Fact]
    public void On_a_touch_screen_a_tap_where_players_have_to_hold_says_so()
    {
        Arrive();
        TouchTrial.IsOn = true;
        StandBefore(Objects.Find("Berries")!);
        Run(0.5f);
        var hint = Objects.Find("InteractionPrompt")!.FindBelow("Key")!;
        // The hint must be hidden before the tap, or its appearance would prove nothing.
        Assert.False(hint.Active);
        Press("InteractionPrompt/Face");
        Until(() => hint.Active, 2, "the hint");
        Assert.Equal("Hold", hint.GetInChildren<Label>()!.Text);
    }

    [Fact]
    public void The_late_answer_to_a_tap_does_not_end_the_next_hold()
    {
        Arrive();
        int before = Owned;
        var berries = Objects.Find("Berries")!.Get<Interactable>()!;
        StandBefore(berries.SceneObject);
        Run(1); // the server follows the player at the speed of a creature
        // Berries are gathered once per hold in this test, so one gain is enough to show that the
        // hold was not ended.
        berries.SetContinuousHarvest(false);
        Hand.Hold(Key.E);
        Until(() => berries.interacting);
        // Hands the manager a cancel as if it were the late answer to an earlier tap, while the
        // new hold is already running.
        Manager.OnInteracted(berries, EInteractableMessage.Cancel, InteractableState.Active);
        // The key has been down all the time, so the berries can only come from the hold that was
        // to be left alone.
        Until(() => Owned > before);
        Hand.LetGo(Key.E);
    }
}
