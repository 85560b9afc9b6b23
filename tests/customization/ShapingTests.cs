/*
 * Plays through the window for shaping creatures as a player would, with buttons, typed text,
 * keys, mouse and touch. The tests enter the game, then Open brings up the window and waits until
 * its stage holds a creature. From there they change the creature by Tap, TypeColor or raw input
 * and look at the result in Edited, the clone that the window works on. What has been saved is
 * checked elsewhere: in the player's active look, on the server or after a restart. Input takes
 * effect only as frames run, so nearly each step is followed by Frames, Run or Until.
 */
using Tamsel.Server;

namespace Tamsel.Customization.Tests;

public class ShapingTests : ItemsTest
{
    private const string Window = nameof(UI_Window_CreatureCustomization);
    private const string FloppyEars = "40419", Ears = ActorBodyPartNodeDefDefines.EARS;

    /// <summary>
    /// Looked up anew on each use, because choosing another creature changes the current look. It
    /// needs a stage with a creature, so call Open first.
    /// </summary>
    private static ActorInfo Edited => UI_Stage_Avatar.instance!.CurrentLook!.ClonedInfo;

    /// <summary>
    /// Needs a player who has already entered. The window and the creature on the stage become
    /// ready separately, so both are awaited before the extra half second.
    /// </summary>
    private void Open()
    {
        UI_Window_CreatureCustomization.OpenWindow();
        Until(() => UI_Stage_Avatar.instance.OrNull()?.CurrentLook is not null
            && UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true }, what: "the creature on its stage");
        Run(0.5f);
    }

    /// <summary>Presses a button and waits, because buttons ignore a second click that follows too soon.</summary>
    private void Tap(string name)
    {
        Press($"{Window}/{name}");
        Run(0.5f);
    }

    /// <summary>
    /// The key stays down for two frames so that the game sees it pressed before it is let go. The
    /// wait afterwards leaves time for a page or window to change.
    /// </summary>
    private static void Escape()
    {
        Hand.Hold(Key.Escape);
        Frames(2);
        Hand.LetGo(Key.Escape);
        Run(0.5f);
    }

    /// <summary>
    /// Setting the text isn't enough, so the end of the edit is invoked by hand. Single also
    /// demands that exactly one Hex field is switched on, which means a colour page must be open.
    /// </summary>
    private static void TypeColor(string text)
    {
        var field = Objects.All<InputField>().Single(static field => field.Name == "Hex" && field.IsOn);
        field.Text = text;
        field.onEndEdit.Invoke(text);
    }

    [Fact]
    public void A_creature_is_shaped_and_stays_so()
    {
        EnterMain();
        Open();
        Tap("ToPageColors");
        TypeColor("3366FF");
        Tap("BackButton");
        Tap("ToPageEars");
        Tap("Class00_RedFox_Ears_Floppy");

        // Before saving, only the creature in the window has the new look.
        Assert.Equal("3366FF", Edited.BodyColor1HSV.Color.ToHex());
        Assert.Equal(FloppyEars, Edited.GetAttachedBodyPartForNode(Ears)!.bodyPartDefID);
        Assert.NotEqual(FloppyEars, Me.ActiveAvatarAppearance!.GetAttachedBodyPartForNode(Ears)!.bodyPartDefID);

        Tap("DoneButton");
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        // The window closes before the server has answered. Reading the server's look without this
        // wait could still give the old ears.
        Until(() => !Me.ActiveAvatarLookItem!.IsUnsaved, what: "the server's word");
        Assert.Null(Scenes.Find("AvatarStage"));
        // The look that the server sends to other players.
        string seen = "";
        OnServer((player, _) => seen = player.Look!.ToJsonString());
        Assert.Equal(FloppyEars, FieldJson.Read<ActorInfo>(seen).GetAttachedBodyPartForNode(Ears)!.bodyPartDefID);

        // After a restart, the look can only come from what was saved, not from objects left in
        // memory.
        Restart();
        EnterMain();
        Assert.Equal("3366FF", Me.ActiveAvatarAppearance!.BodyColor1HSV.Color.ToHex());
        Assert.Equal(FloppyEars, Me.ActiveAvatarAppearance.GetAttachedBodyPartForNode(Ears)!.bodyPartDefID);
    }

    [Fact]
    public void Colors_are_typed_in_every_usual_form()
    {
        EnterMain();
        Open();
        Tap("ToPageColors");
        var before = Edited.BodyColor1HSV;
        // The cases build on each other. Nonsense keeps the colour from before, three digits are
        // doubled, so f00 becomes FF0000, and the leading # may be left out.
        foreach (var (typed, expected) in new[] { ("nonsense", before.Color.ToHex()), ("#f00", "FF0000"), ("00FF00", "00FF00") })
        {
            TypeColor(typed);
            Assert.Equal(expected, Edited.BodyColor1HSV.Color.ToHex());
        }
        var sliders = Objects.All<UI_Control_HSVSliders>().Single(static sliders => sliders.IsOn);
        sliders.OnEndEdit_H("400");
        sliders.OnEndEdit_S("50");
        sliders.OnEndEdit_V("many");
        // 400 is too much for the hue and ends at the limit of 1, and 50 becomes 0.5. The word
        // "many" is no number, so the brightness stays at the 1 that 00FF00 left behind.
        Assert.Equal((1, 0.5f, 1), (Edited.BodyColor1HSV.H, Edited.BodyColor1HSV.S, Edited.BodyColor1HSV.V));
        // The second tab changes the second body colour.
        Tap("Second");
        TypeColor("0000FF");
        // The 0.5 is the saturation typed above for the first colour. It shows that the second tab
        // left that colour alone.
        Assert.Equal(("0000FF", 0.5f), (Edited.BodyColor2HSV.Color.ToHex(), Edited.BodyColor1HSV.S));
        Tap("Hue/Bar");
        Assert.Contains(Objects.All<Slider>(), static slider => slider.Name == "Bar" && slider.Get<TamselAudioBehaviour>().Exists());
    }

    [Fact]
    public void Lanterns_are_dyed_without_changing_the_colours_of_other_wings()
    {
        EnterMain();
        Open();
        var lanterns = CraftableItemChartData.AllDefs.First(static def => def.defName == "Class00_RedFox_Wings_Lantern")
            .GetComponent<ActorBodyPartDefComponent>()!;
        Edited.SetBodyPart(lanterns);
        // Remembered after the lanterns are put on, so that later differences come from the page
        // or from typing.
        HSVColor first = Edited.WingColor1HSV, second = Edited.WingColor2HSV;
        Tap("ToPageWings");
        var usual = lanterns.GetComponent<DefaultColorsDefComponent>()!.defaultColors;
        // The sliders show the lanterns' own default colour, while the stored wing colour is still
        // the old one. Merely opening the page must not dye anything.
        Assert.Equal(usual[0], Objects.All<UI_Control_HSVSliders>().Single(static sliders => sliders.IsOn).HSVColor);
        Assert.Equal(first, Edited.WingColor1HSV);
        TypeColor("0000FF");
        Assert.Equal(("0000FF", second), (Edited.WingColor1HSV.Color.ToHex(), Edited.WingColor2HSV));
        // Only the first colour was typed. The second still comes from the lanterns' defaults,
        // although the look stores another second wing colour for use with other wings.
        Assert.Equal(["0000FF", usual[1].Color.ToHex()], Edited.GetWingColors(lanterns).Take(2).Select(static color => color.Color.ToHex()));
    }

    [Fact]
    public void The_back_action_goes_a_page_back_and_then_out()
    {
        EnterMain();
        Open();
        Tap("ToPageHorns");
        var window = UI_Window_CreatureCustomization.Current!;
        // Pages change faster than they can slide in. Only the controls of the last page may remain.
        var navigation = Objects.First<UI_CustomizationPageNavigationController>()!;
        foreach (string page in new[] { "PageEars", "PageTail", "PageLegs" })
        {
            // With a page open, this goes one page back instead of closing the window. The next
            // page must be reached from there, because its link is looked up on the current page.
            window.TryCloseWindow();
            navigation.NavigateForwardToPage(navigation.CurrentPage!.NavLinks.Single(link => link.Name == page));
            Frames(3);
        }
        Run(0.5f);
        Assert.Equal(["LegParts", "PawSize", "LegSize"],
            Objects.All<UI_CustomizationControl>().Where(static control => control.IsOn).Select(static control => control.Name));
        Escape();
        Assert.True(window.IsOpen);
        // Each round of the loop took one page off the stack and put one on, so a single Escape is
        // enough to get back to the first page, where the stack is empty.
        Assert.Empty(navigation.PageStack);

        // On the first page, dragging turns the creature. On that of the charms, it doesn't.
        Tap("ToPageCharms");
        Escape();
        Run(0.5f);
        var turntable = UI_Stage_Avatar.instance!.SpinTarget;
        float before = turntable.LocalAngles.Y;
        var middle = new System.Numerics.Vector2(Screen.Width * 0.7f, Screen.Height * 0.5f);
        Devices.Send(InputEvent.MouseTo(middle));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        // Ten steps of 12 pixels make a drag of 120 pixels. A frame after each step lets the
        // turntable see a movement rather than one jump.
        for (int i = 1; i <= 10; i++)
        {
            Devices.Send(InputEvent.MouseTo(middle + new System.Numerics.Vector2(i * 12, 0)));
            Frames();
        }
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames(2);
        // DeltaAngle gives the shortest way round, so a turn from 355 to 10 degrees counts as 15
        // and not as 345. The direction doesn't matter.
        Assert.True(MathF.Abs(Maths.DeltaAngle(before, turntable.LocalAngles.Y)) > 10);

        Escape();
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        Assert.False(HideHUDCommand.Hidden);
    }

    [Fact]
    public void The_selection_of_the_keys_follows_to_the_next_page()
    {
        EnterMain();
        Open();
        var pages = Objects.First<UI_CustomizationPageNavigationController>()!;
        PressByKeys(pages.SceneObject.FindBelow("ToPageColors")!);
        Assert.Equal("PageColors", pages.CurrentPage!.Name);
        // The pressed button belongs to the page that was left. The selection must land somewhere
        // within the pages, or the keys would have nothing to start from.
        Assert.True(Focus.Selected.OrNull()?.IsBelowOrSame(pages.SceneObject));
        PressByKeys(UI_Window_CreatureCustomization.Current!.SceneObject.FindBelow("BackButton")!);
        // Going back selects the button that led to the page, not just the first one.
        Assert.Equal("ToPageColors", Focus.Selected.OrNull()?.Name);

        static void PressByKeys(SceneObject button)
        {
            // Enter acts on whatever is selected, so the button is selected first. Pressing and
            // releasing fall into different frames, and the second afterwards lets the page finish
            // changing.
            Focus.SelectByKeys(button);
            Devices.Send(InputEvent.KeyDown(Key.Enter));
            Frames();
            Devices.Send(InputEvent.KeyUp(Key.Enter));
            Run(1);
        }
    }

    [Fact]
    public void Creatures_hold_still_for_decals()
    {
        EnterMain();
        Open();
        // A missing creature counts as moving. Otherwise, waiting for stillness would succeed at
        // once while a creature is still being exchanged. Legs and springs are looked at
        // separately, and one that is switched on is enough.
        bool MovesByItself() => UI_Stage_Avatar.instance!.CurrentLook?.actor.OrNull() is not { } creature
            || creature.GetAllInChildren<LegSolver>().Exists(static leg => leg.IsOn)
            || creature.GetAllInChildren<SpringJoint>().Exists(static spring => spring.IsOn);
        Assert.True(MovesByItself());
        Tap("DecalsTab");
        Until(() => !MovesByItself(), what: "the fox to hold still");
        Tap("CreaturesTab");
        Press($"{Window}/CreatureCell");
        Until(() => UI_Stage_Avatar.EditedLook is { actorClassDefID: CraftableItemDefDefines.CLASS01_CAT }, what: "the cat");
        Run(1);
        // The new creature must start out moving, or the wait for stillness below would prove
        // nothing.
        Assert.True(MovesByItself());
        Tap("DecalsTab");
        Until(() => !MovesByItself(), what: "the cat to hold still");
        Run(0.5f);
        // Longer than the longest time between two blinks.
        var head = UI_Stage_Avatar.instance!.CurrentLook!.actor!.HeadBodyPart!;
        // Looks at the eyes in each single frame, because a blink is short and would be missed by
        // a check at the end.
        for (int frame = 0; frame < 400; frame++)
        {
            Frames();
            Assert.Equal(1, head.instanceMaterials[0].GetVector("_EyePose").Z);
        }
    }

    [Fact]
    public void Patterns_from_birth_say_whether_they_are_hidden()
    {
        EnterMain();
        Open();
        // This part brings a pattern of its own, so the list has a row for it whose button can be
        // compared with the general one.
        Edited.SetBodyPart(BaseDef.GetDefComponent<ActorBodyPartDefComponent>("72410")!);
        Tap("DecalsTab");
        Press($"{Window}/Own");
        Frames(2);
        static bool Says(string button) =>
            UI_Window_CreatureCustomization.Current!.SceneObject.FindBelow("Decals")!.FindBelow(button)!.Get<TamselButton>()!.IsOn;
        // One switch stands behind both buttons: Own turned it off, and the Seen button of the row
        // must show that too.
        Assert.Equal((false, false, false), (Edited.defaultDecalsEnabled, Says("Own"), Says("Seen")));
        Press($"{Window}/DecalCell/Seen");
        Frames(2);
        // Pressed in the row this time, the switch comes on again, and Own follows.
        Assert.Equal((true, true, true), (Edited.defaultDecalsEnabled, Says("Own"), Says("Seen")));
    }

    [Fact]
    public void A_question_that_closes_unanswered_counts_as_no()
    {
        EnterMain();
        Open();
        // So many hearts exceed what the window accepts without asking. They are added directly to
        // the look, which takes the same decal repeatedly.
        for (int i = 0; i < 31; i++)
            Edited.AddDecal(CraftableItemChartData.GetDefWithDefID("40462")!);
        void Ask()
        {
            Tap("DoneButton");
            Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question about too many decals");
        }
        Ask();
        // The harmless answer is selected at first, so a hasty Enter doesn't close the window.
        Assert.Equal("NoButton", Focus.Selected.OrNull()?.Name);
        Escape();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Assert.True(UI_Window_CreatureCustomization.Current!.IsOpen);
        // Asked a second time to show that the unanswered question left nothing behind that would
        // block closing.
        Ask();
        Press("UI_Window_YesNoPopup/YesButton");
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        Assert.False(HideHUDCommand.Hidden);
    }

    [Fact]
    public void A_new_decal_lies_on_the_body_and_follows_the_pointer()
    {
        EnterMain();
        Open();
        Tap("DecalsTab");
        Run(0.5f);
        Tap("AddDecal");
        Press($"{nameof(UI_Window_SelectDecal)}/Decal_Heart");
        Until(() => Objects.All<UI_LazyListItemDetailPanel_DecalEntry>().Any(static editor => editor.IsOn), what: "the editor");
        var heart = Edited.SelectedDecalEntry!;
        // A mirrored height other than zero shows that the new heart already has a place on the
        // other side as well.
        Assert.NotEqual(0, heart.mirroredPosition.yFloat);
        // The heart appears upright on both sides of the head. These points are beside the nose, which can't have any decals.
        var editor = Objects.All<UI_LazyListItemDetailPanel_DecalEntry>().Single();
        var head = UI_Stage_Avatar.instance!.CurrentLook!.actor!.CameraLookHead!.Position;
        var places = new List<float>();
        foreach (float aside in new[] { -0.09f, -0.03f })
        {
            var point = PlayerCamera.instance!.CachedCamera!.WorldToScreen(head + new System.Numerics.Vector3(aside, 0.02f, 0));
            editor.RaycastMirrored(new System.Numerics.Vector2(point.X, point.Y), heart);
            Assert.Equal(ActorBodyPartNodeDefDefines.HEAD, Edited.GetDecalBodyPart(heart)!.NodeDefID);
            // The creature breathes and turns its head a little.
            Assert.Equal(1, heart.position.xFloat + heart.mirroredPosition.xFloat, 0.06f);
            Assert.Equal(heart.position.yFloat, heart.mirroredPosition.yFloat, 0.03f);
            // Compared as angles, so that 359 degrees is as close to upright as 1 degree.
            Assert.Equal(0, Maths.DeltaAngle(heart.RotationCompensation, 0), 25f);
            places.Add(heart.position.xFloat);
        }
        // A ray that misses could leave the heart where it was and still pass the checks above.
        // Two different places rule that out.
        Assert.True(MathF.Abs(places[0] - places[1]) > 0.05f);

        // On the cheek, a heart keeps its shape: it moves about as far on the texture sideways as upwards.
        var turntable = UI_Stage_Avatar.instance!.SpinTarget;
        turntable.LocalAngles = new System.Numerics.Vector3(0, 90, 0);
        Run(0.5f);
        var cheek = PlaceOnCheek(0, 0);
        float sideways = System.Numerics.Vector2.Distance(cheek, PlaceOnCheek(0.04f, 0));
        float upwards = System.Numerics.Vector2.Distance(cheek, PlaceOnCheek(0, 0.04f));
        // Both moves are equally long in the world, 0.04 each. A ratio near 1 means that the
        // texture isn't stretched there. The range is wide because the head is curved and moves.
        Assert.InRange(sideways / upwards, 0.6f, 1.6f);

        // Finds the head and the screen point anew on each call, since the creature doesn't hold
        // still between them. It moves the heart and returns its new place on the texture.
        System.Numerics.Vector2 PlaceOnCheek(float aside, float up)
        {
            var center = UI_Stage_Avatar.instance!.CurrentLook!.actor!.HeadBodyPart!.instanceRenderer!.Bounds.Center;
            var point = PlayerCamera.instance!.CachedCamera!.WorldToScreen(center + new System.Numerics.Vector3(aside, up, 0));
            editor.RaycastMirrored(new System.Numerics.Vector2(point.X, point.Y), heart);
            return heart.position;
        }

        // The back of the head has an area of its own, beyond that of the face.
        turntable.LocalAngles = default;
        Run(0.5f);
        var middle = UI_Stage_Avatar.instance.CurrentLook!.actor!.HeadBodyPart!.instanceRenderer!.Bounds.Center;
        // The tail covers the middle.
        var behind = PlayerCamera.instance!.CachedCamera!.WorldToScreen(middle + new System.Numerics.Vector3(0.2f, 0, 0));
        editor.RaycastMirrored(new System.Numerics.Vector2(behind.X, behind.Y), heart);
        Assert.Equal(ActorBodyPartNodeDefDefines.HEAD, Edited.GetDecalBodyPart(heart)!.NodeDefID);
        Assert.InRange(heart.position.xFloat, 1.5f, 2.5f);
        // Back here the mirror line lies at 2 instead of 0.5: a heart at 1.9 has its twin at 2.1,
        // which makes 4.
        Assert.Equal(4, heart.position.xFloat + heart.mirroredPosition.xFloat, 0.03f);
    }

    [Fact]
    public void On_phones_a_handle_moves_the_decal()
    {
        EnterMain();
        Open();
        Tap("DecalsTab");
        Run(0.5f);
        Tap("AddDecal");
        Press($"{nameof(UI_Window_SelectDecal)}/Decal_Heart");
        Until(() => Objects.All<UI_LazyListItemDetailPanel_DecalEntry>().Any(static editor => editor.IsOn), what: "the editor");
        Run(0.5f);
        var heart = Edited.SelectedDecalEntry!;
        var before = (System.Numerics.Vector2)heart.position;
        var creature = UI_Stage_Avatar.instance!.CurrentLook!.actor!;
        var head = PlayerCamera.instance!.CachedCamera!.WorldToScreen(creature.CameraLookHead!.Position);
        // The handle isn't active before it is shown, so inactive objects have to be searched too.
        var handle = UI_Window_CreatureCustomization.Current!.SceneObject.GetInChildren<UI_DecalDragger>(inactive: true)!;
        handle.Show(new System.Numerics.Vector2(head.X, head.Y - 60));
        Run(0.5f);
        // Only dragging the handle moves the decal. The finger may hold it anywhere.
        Assert.Equal(before, (System.Numerics.Vector2)heart.position);
        // The finger goes down 10 pixels beside the handle's place and 20 away in height, to show
        // that the grip needn't be exact.
        var finger = new System.Numerics.Vector2(head.X + 10, head.Y - 80);
        Devices.Send(InputEvent.MouseTo(finger));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        // Moves the finger by 60 pixels in all. The handle started 60 pixels from the head's
        // point, so it arrives there if it keeps its distance to the finger.
        for (int i = 1; i <= 10; i++)
        {
            Devices.Send(InputEvent.MouseTo(finger + new System.Numerics.Vector2(0, i * 6)));
            Frames();
        }
        // Checked while the finger is still down: the decal follows during the drag, not only when
        // it ends.
        Assert.Equal(ActorBodyPartNodeDefDefines.HEAD, Edited.GetDecalBodyPart(heart)!.NodeDefID);
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames(2);
        Assert.Null(handle.GetScreenPoint());
        Tap("BackButton");
        Assert.False(handle.IsShowing);
    }

    [Fact]
    public void Closing_the_program_saves_the_creature()
    {
        EnterMain();
        Open();
        Tap("ToPageEars");
        Tap("Class00_RedFox_Ears_Floppy");
        // DoneButton is left out on purpose, so nothing but the closing itself can save the ears.
        Restart();
        EnterMain();
        Assert.Equal(FloppyEars, Me.ActiveAvatarAppearance!.GetAttachedBodyPartForNode(Ears)!.bodyPartDefID);
    }

    [Fact]
    public void The_creature_is_saved_while_its_player_is_away()
    {
        EnterMain();
        Open();
        Tap("ToPageEars");
        Tap("Class00_RedFox_Ears_Floppy");
        CoreMessageManager.SendMessage(new PlayerAwayMessage());
        string seen = "";
        // Saving takes a while and the window stays open meanwhile, so the server is asked again
        // and again until its look has the floppy ears.
        Until(() =>
        {
            OnServer((player, _) => seen = player.Look!.ToJsonString());
            return FieldJson.Read<ActorInfo>(seen).GetAttachedBodyPartForNode(Ears)!.bodyPartDefID == FloppyEars;
        }, what: "the saved creature");
    }

    [Fact]
    public void Keys_place_a_decal()
    {
        EnterMain();
        Open();
        Tap("DecalsTab");
        Run(0.5f);
        Tap("AddDecal");
        Press($"{nameof(UI_Window_SelectDecal)}/Decal_Heart");
        Until(() => Objects.All<UI_LazyListItemDetailPanel_DecalEntry>().Any(static editor => editor.IsOn), what: "the editor");
        Run(0.5f);
        var heart = Edited.SelectedDecalEntry!;
        var head = UI_Stage_Avatar.instance!.CurrentLook!.actor!.CameraLookHead!.Position + new System.Numerics.Vector3(0.05f, 0.02f, 0);
        var point = PlayerCamera.instance!.CachedCamera!.WorldToScreen(head);
        // The pointer must be in place for a couple of frames before the key goes down, because
        // the key puts the decal where the pointer is.
        Hand.PointAt(new System.Numerics.Vector2(point.X, point.Y));
        Frames(2);
        Hand.Hold(Key.E);
        // The key is held until the heart has arrived, and only then released.
        Until(() => Edited.GetDecalBodyPart(heart)!.NodeDefID == ActorBodyPartNodeDefDefines.HEAD, what: "the heart on the head");
        Hand.LetGo(Key.E);
    }

    [Fact]
    public void Each_selected_button_of_the_decals_is_marked()
    {
        EnterMain();
        Open();
        Edited.AddDecal(CraftableItemChartData.GetDefWithDefID("40462")!);
        Tap("DecalsTab");
        var buttons = Objects.First<UI_LazyItemList_DecalEntry>()!.SceneObject.GetAllInChildren<Widget>();
        // Makes sure that the list has the row of the heart. Without any row, the check of all
        // buttons could pass while testing nothing.
        Assert.Contains(buttons, static button => button.Name == "Seen");
        // A button without a mark is accepted only if the keys can't reach it. The path is there
        // to name the offender when the check fails.
        Assert.All(buttons, static button =>
            Assert.True(button.FocusMark.Exists() || button.Navigation.Mode == NavigationMode.None, button.SceneObject.Path));
    }

    /// <summary>On slow machines, a click begins and ends within one frame.</summary>
    [Fact]
    public void A_quick_click_on_the_creature_moves_the_decal()
    {
        EnterMain();
        Open();
        Tap("DecalsTab");
        Run(0.5f);
        Tap("AddDecal");
        Press($"{nameof(UI_Window_SelectDecal)}/Decal_Heart");
        Until(() => Objects.All<UI_LazyListItemDetailPanel_DecalEntry>().Any(static editor => editor.IsOn), what: "the editor");
        Run(0.5f);
        var heart = Edited.SelectedDecalEntry!;
        var before = (System.Numerics.Vector2)heart.position;
        // The creature moves its head, and the page may still be opening. So a click can miss.
        Until(() =>
        {
            // Worked out anew for each try, as the head may have moved since the last one.
            var place = UI_Stage_Avatar.instance!.CurrentLook!.actor!.CameraLookHead!.Position + new System.Numerics.Vector3(0.05f, 0.02f, 0);
            var head = PlayerCamera.instance!.CachedCamera!.WorldToScreen(place);
            Hand.PointAt(new System.Numerics.Vector2(head.X, head.Y));
            Frames(2);
            Hand.Hold(MouseButton.Left);
            // No frame runs between pressing and releasing, so the game gets both at once in the
            // next frame.
            Hand.LetGo(MouseButton.Left);
            Frames();
            return before != (System.Numerics.Vector2)heart.position;
        }, 3, "the decal to follow a click");
    }

    [Fact]
    public void New_body_parts_are_no_news_once_the_player_has_seen_them()
    {
        EnterMain();
        // The server adds the ears and tells the player about them, which is what makes them
        // unread on the player's side.
        OnServer((player, items) => Tamsel.Server.Items.Tell(player, items.Add(player.Uuid, ItemType.BodyPart, FloppyEars, [])));
        Until(static () => InventoryHelperManager.instance!.UnreadItems.Exists(static item => item.defID == FloppyEars), what: "the new ears");
        Open();
        Tap("ToPageTail");
        // Opening the window or another page isn't enough. The ears stay news until their own page
        // has been opened.
        Assert.Contains(InventoryHelperManager.instance!.UnreadItems, static item => item.defID == FloppyEars);
        Tap("BackButton");
        Tap("ToPageEars");
        Assert.DoesNotContain(InventoryHelperManager.instance.UnreadItems, static item => item.defID == FloppyEars);
    }

    [Fact]
    public void Two_fingers_bring_the_creature_nearer()
    {
        EnterMain();
        Open();
        // Switched on before the fingers move, so that the window takes them as touch.
        TouchTrial.IsOn = true;
        var view = UI_Stage_Avatar.instance!.ActiveCameraSetting.VirtualCamera;
        float before = view.FieldOfView;
        SpreadFingers(new(0, 60), new(0, 20));
        // The camera comes nearer by narrowing its field of view, so a smaller value means a
        // larger creature. The margin of 2 keeps tiny changes from passing.
        Assert.True(view.FieldOfView < before - 2);
    }

    /// <summary>The first decal opens in its editor while the player is choosing the second one.</summary>
    [Fact]
    public void Two_decals_can_be_added_quickly()
    {
        EnterMain();
        Open();
        Tap("DecalsTab");
        // Longer frames leave fewer of them for each step, which makes the two additions overlap.
        FrameSeconds = 0.1f;
        try
        {
            Tap("AddDecal");
            Press($"{nameof(UI_Window_SelectDecal)}/Decal_Heart");
            Frames(2);
            Tap("AddDecal");
            // The choice for the second decal is already open when the heart gets selected. The
            // star is pressed only after that, so the late editor can't be mistaken for the
            // star's.
            Until(static () => Edited.SelectedDecalEntry is not null, what: "the editor of the heart");
            Press($"{nameof(UI_Window_SelectDecal)}/Decal_Star");
            Run(1);
            // The star was chosen last, so its editor must win over that of the heart.
            Assert.Equal("40461", Edited.SelectedDecalEntry!.defID);
            Tap("BackButton");
            Assert.Equal(2, Objects.First<UI_LazyItemList_DecalEntry>()!.DataItems.Count);
        }
        finally
        {
            // Restored even when a check fails, so that the longer frames don't stay in force
            // after this test.
            FrameSeconds = UsualFrameSeconds;
        }
    }
}
