/*
 * Builds creatures in the running game and checks the finished bodies, their materials and what is
 * left of earlier ones. A test copies a look, gives it to an actor through Stand or Built, and
 * later either edits that same look, which the actor follows by refreshing what is dirty, or hands
 * over another with SetNewInfo. Building takes many frames, so Until waits on the build state, the
 * dirty flags or a callback before anything is checked. Several tests interrupt a build or refresh
 * on purpose, and there the order of waits and changes is what matters.
 */
using Xunit;

namespace Tamsel.Actors.Tests;

/// <summary>Builds creatures from their stored looks.</summary>
public class BuildTests : ActorTest
{
    /// <summary>
    /// The nodes where something must be seen on every creature. Horns and wings are not among
    /// them, because those nodes may have no renderer. The number of entries also sets the limits
    /// in the test that counts visible skins during a change.
    /// </summary>
    private static readonly string[] _body =
    [
        ActorBodyPartNodeDefDefines.BODY, ActorBodyPartNodeDefDefines.HEAD, ActorBodyPartNodeDefDefines.LEGS, ActorBodyPartNodeDefDefines.EARS,
        ActorBodyPartNodeDefDefines.TAIL,
    ];

    /// <summary>
    /// Call this only when the build has ended, since parts lie on another layer until then. A
    /// missing part, a destroyed renderer and one that is switched off all fail with the name of
    /// the node.
    /// </summary>
    private static void AssertComplete(ActorBase actor)
    {
        foreach (string node in _body)
            Assert.True(actor.GetAttachedBodyPartOfType(node)?.instanceRenderer.OrNull() is { IsOn: true }, $"Nothing is seen at {node}");
        Assert.NotNull(actor.HeadBodyPart!.instanceMaterials[0].GetTexture("_Decal2Tex"));
        Assert.All(actor.CachedChildRenderers, visual => Assert.Equal(Layers.Index("Actor"), visual.SceneObject.Layer));
    }

    [Theory]
    [InlineData(Fox, "Class00_RedFox_Legs")]
    [InlineData(Cat, "Class01_Cat_Legs")]
    public void A_part_can_change_how_the_creature_moves(string classDefID, string legs)
    {
        StartGame();
        var look = LookOf(classDefID);
        var actor = Built(look);
        var usual = Clips();
        // The second pass wears the ordinary legs again and expects no differences, so the clips
        // of the parade legs must be given back as well.
        foreach (var (worn, changed) in new (string, string[])[] { (legs + "_Parade", ["idle", "trot", "walk"]), (legs, []) })
        {
            Wear(look, worn);
            // The build state alone is not enough: it can still be Built from before the change.
            Until(() => actor.BuildState == ActorBuildState.Built && Changed().SequenceEqual(changed), 20, worn);
        }

        Dictionary<string, AnimationClip> Clips() => actor.BodyAnimator!.Clips.ToDictionary(static clip => clip.Name);

        // A clip counts as changed if another object now stands under the same name. The names are
        // sorted to match the expected list, and a name that the first build did not have throws
        // here.
        IEnumerable<string> Changed() => Clips().Where(clip => !ReferenceEquals(usual[clip.Key], clip.Value)).Select(static clip => clip.Key).Order();
    }

    [Theory]
    [InlineData(Fox)]
    [InlineData(Cat)]
    public void Body_parts_share_one_skeleton(string classDefID)
    {
        StartGame();
        var look = LookOf(classDefID);
        var actor = Stand(look);
        // Stand is used instead of Built to catch this moment: the head is there, but the build
        // goes on and keeps it on the Decal layer. AssertComplete later finds it on the Actor
        // layer.
        Until(() => actor.HeadBodyPart?.instanceRenderer.Exists() == true, what: "a head");
        Assert.NotEqual(ActorBuildState.Built, actor.BuildState);
        Assert.Equal(Layers.Index("Decal"), actor.HeadBodyPart!.instanceRenderer!.SceneObject.Layer);
        Until(() => actor.BuildState == ActorBuildState.Built, what: "a built creature");
        AssertComplete(actor);

        // A running animation would set the joint again and undo the move below.
        actor.FreezeAnimation(true);
        var ears = actor.GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.EARS)!.instanceRenderer!;
        var before = ears.Bounds.Center;
        // The ears are a model of their own. They rise by the same 2 units only if their skin
        // hangs on the joint that the head uses.
        actor.GetSkeletonJointTransform("head")!.LocalPosition += new Vector3(0, 2, 0);
        // Ears are soft and may still swing a little.
        Assert.Equal(2, ears.Bounds.Center.Y - before.Y, 0.25f);
        // Steps raise dust at these joints.
        foreach (string foot in (string[])["FL_Ball", "FR_Ball", "BL_Ball", "BR_Ball"])
            Assert.InRange(actor.GetSkeletonJointTransform(foot)!.Position.Y, -0.05f, 0.2f);
    }

    [Fact]
    public void Only_what_has_changed_is_built_again()
    {
        StartGame();
        var look = LookOf(Fox);
        var actor = Built(look);
        var before = actor.AttachedBodyParts.ToDictionary(part => part.bodyPartNode.defID, part => part.instanceRenderer);
        // The horns node has an entry even when nothing is worn there; only its renderer is null.
        Assert.Null(before[ActorBodyPartNodeDefDefines.HORNS]);

        Wear(look, "Class00_RedFox_Horns_Antlers");
        Until(() => actor.GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.HORNS)!.instanceRenderer.Exists()
            && !actor.IsAnyDirty, what: "antlers");
        AssertComplete(actor);
        // The same renderer objects as before prove that the other parts were kept, not built
        // again with an equal result.
        foreach (string node in _body)
            Assert.Same(before[node], actor.GetAttachedBodyPartOfType(node)!.instanceRenderer);

        // Removed antlers leave no joints behind.
        var antlers = actor.GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.HORNS)!.instanceRenderer!;
        Wear(look, "Class00_RedFox_Horns_None");
        Until(() => !antlers.Exists(), what: "no antlers");
        Assert.DoesNotContain(actor.SceneObject.GetAllInChildren<Transform>(inactive: true), joint => joint.Name.Contains("Antlers"));
    }

    [Fact]
    public void A_new_look_leaves_nothing_of_the_old_one()
    {
        StartGame();
        var actor = Built(LookOf(Fox));
        // Counted with a complete fox, so that the same look at the end must give the same
        // numbers. Anything left of the first fox or of the cat would raise them.
        int objects = Objects.Everywhere<Transform>().Count, visuals = Objects.All<SkinVisual>().Count;
        actor.SetNewInfo(LookOf(Cat));
        // Directly after SetNewInfo the state can still be Built from the old body. Without this
        // first wait, the second would end at once and the test would go on with the wrong
        // creature.
        Until(() => actor.BuildState != ActorBuildState.Built, what: "the next build");
        Until(() => actor.BuildState == ActorBuildState.Built, what: "a cat");
        actor.SetNewInfo(LookOf(Fox));
        Until(() => actor.BuildState != ActorBuildState.Built, what: "the next build");
        Until(() => actor.BuildState == ActorBuildState.Built, what: "a fox again");
        AssertComplete(actor);
        Assert.Equal((objects, visuals), (Objects.Everywhere<Transform>().Count, Objects.All<SkinVisual>().Count));
    }

    [Fact]
    public void The_old_body_stays_until_the_new_one_is_ready()
    {
        StartGame();
        var look = LookOf(Cat);
        Wear(look, "Class01_Cat_Wings_Feather");
        var actor = Built(look);
        // The second pass returns to the winged cat, so the change is tested both from and to a
        // body with an additional part.
        foreach (var next in new[] { LookOf(Fox), look })
        {
            bool isDone = false;
            actor.SetNewInfo(next, (_, _) => isDone = true);
            Until(() =>
            {
                int parts = actor.GetAllInChildren<SkinVisual>()
                    .Count(static skin => skin.SceneObject.Layer == Layers.Index("Actor") && skin.Enabled);
                // This runs at every check of the wait, not only at the end. At least one whole
                // body of 5 parts must be visible at any time. At most there are two bodies with
                // wings, 2 * (5 + 1) = 12, while the old one and the new one overlap.
                Assert.InRange(parts, _body.Length, 2 * (_body.Length + 1));
                return isDone;
            }, what: "the new body");
        }
        AssertComplete(actor);
    }

    [Fact]
    public void A_new_look_during_a_rebuild_gives_one_body()
    {
        StartGame();
        var look = LookOf(Fox);
        var actor = Built(look);
        // Starts a rebuild of the look that the actor already has, so that the cat arrives while
        // the fox is unfinished.
        look.SetDirty(ActorInfoDirtyType.FullRebuild, true);
        Until(() => actor.BuildState != ActorBuildState.Built, what: "the rebuild");
        bool isDone = false;
        actor.SetNewInfo(LookOf(Cat), (_, _) => isDone = true);
        // The build state is already something other than Built here, so the callback is used to
        // tell that the cat is done.
        Until(() => isDone, what: "a cat");
        AssertComplete(actor);
        // Inactive objects count too. A second grounder would mean that the interrupted rebuild
        // had left its body beside the new one.
        Assert.Single(actor.BodyTransform.GetAllInChildren<TamselQuadrupedGrounder>(inactive: true));
    }

    [Fact]
    public void A_creature_can_change_again_after_a_callback_has_failed()
    {
        StartGame();
        var actor = Built(LookOf(Fox));
        bool isDone = false;
        // Both looks are given without a wait between them. The exception from the first callback
        // must end up as a reported error and must not keep the second look from being built.
        actor.SetNewInfo(LookOf(Cat), static (_, _) => throw new InvalidOperationException("The callback failed"));
        actor.SetNewInfo(LookOf(Fox), (_, _) => isDone = true);
        Until(() => isDone, what: "a fox again");
        ExpectErrors("The callback failed");
    }

    [Fact]
    public void A_change_during_a_refresh_is_not_lost()
    {
        StartGame();
        var look = LookOf(Fox);
        var actor = Built(look);
        Wear(look, "Class00_RedFox_Tail_Curl");
        // The colours must change while the refresh for the tail is running. Set earlier, they
        // would simply be part of it.
        Until(() => look.IsRefreshingDirty, what: "a refresh");
        look.EyePupilColorHSV = new HSVColor(0.3f, 1, 1);
        look.BodyColor2HSV = new HSVColor(0.7f, 1, 1);
        Until(() => !look.IsRefreshingDirty && !actor.IsAnyDirty, what: "the end of the refresh");
        // The first three components are the new hue, saturation and value. The fourth stays 1, as
        // this colour does not glow.
        Assert.Equal(new(0.7f, 1, 1, 1), actor.HeadBodyPart!.instanceMaterials[0].GetVector("_ColorID2HSV"));
    }

    [Fact]
    public void Decals_lie_on_their_part_in_the_order_of_the_look()
    {
        StartGame();
        var look = LookOf(Fox);
        var actor = Built(look);
        var head = look.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.HEAD)!;
        var material = actor.HeadBodyPart!.instanceMaterials[0];
        Assert.Null(material.GetTexture("_DecalTex"));

        ActorInfoDecalEntry star = new() { defID = "40461" }, heart = new() { defID = "40462", mirror = true };
        // Entries are drawn in list order, the last on top. A mirrored entry gives two sprites, so
        // star and heart show as one star and two hearts.
        head.DecalEntries.AddRange([star, heart]);
        Refresh(ActorInfoDirtyType.DecalAddRemove);
        Assert.NotNull(material.GetTexture("_DecalTex"));
        Assert.Equal(["Decal_Star", "Decal_Heart", "Decal_Heart"], Shown());

        var kept = Sprites();
        head.DecalEntries.Reverse();
        Refresh(ActorInfoDirtyType.DecalOrder);
        Assert.Equal(["Decal_Heart", "Decal_Heart", "Decal_Star"], Shown());
        // A new order may only move the sprites in depth. The sets are equal only if the same
        // three objects are still in use.
        Assert.Equal(kept.ToHashSet(), Sprites().ToHashSet());

        // Without its mirror the heart needs one sprite, and the star's goes with its entry, so
        // one of three remains.
        heart.mirror = false;
        Refresh(ActorInfoDirtyType.DecalSprite);
        head.DecalEntries.Remove(star);
        Refresh(ActorInfoDirtyType.DecalAddRemove);
        Assert.Equal(["Decal_Heart"], Shown());

        // Marks the kind of change after the entries were edited, then waits until neither the
        // actor nor the look has work left.
        void Refresh(ActorInfoDirtyType change)
        {
            look.SetDirty(change, true);
            Until(() => !actor.IsAnyDirty && !look.IsRefreshingDirty, what: "the decals");
        }

        // In drawing order: sprites farther from the camera come first.
        List<SpriteVisual> Sprites() => [.. Objects.All<SpriteVisual>(inactive: true).Where(sprite => sprite.SceneObject.Name.StartsWith("Decal_"))
            .OrderByDescending(sprite => sprite.Transform.LocalPosition.Z)];
        IEnumerable<string> Shown() => Sprites().Select(sprite => sprite.SceneObject.Name);
    }

    /// <summary>The player's look is read at the login, before the first level reads all charts again.</summary>
    [Fact]
    public void A_look_keeps_its_parts_when_the_charts_are_read_again()
    {
        StartGame();
        var look = LookOf(Cat);
        Wear(look, "Class01_Cat_Wings_Feather");
        string[] worn = [.. look.AttachedBodyParts.Select(static part => part.BodyPartDefComponent!.defName).Order()];
        // The look was made and dressed with the old charts, and the build must find its parts in
        // the new ones. Names are compared, in sorted order, so neither the order of parts nor the
        // identity of definitions matters.
        CoreChartDataManager.coreInstance!.ClearAllCharts();
        Assert.Equal(worn, Built(look).AttachedBodyParts.Select(static part => part.bodyPartInfo.BodyPartDefComponent!.defName).Order());
    }

    /// <summary>
    /// Wings can come with the first build or be added to a finished creature by a refresh. Both
    /// ways must give the same result.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Wings_hang_on_the_shoulders(bool fromTheBeginning)
    {
        StartGame();
        var look = LookOf(Cat);
        if (fromTheBeginning)
            Wear(look, "Class01_Cat_Wings_Feather");
        var actor = Built(look);
        if (!fromTheBeginning)
        {
            Wear(look, "Class01_Cat_Wings_Feather");
            Until(() => actor.HasWings && !actor.IsAnyDirty, what: "the first wings");
            Assert.True(actor.WingAnimator.Exists());
        }
        // Wings have a skeleton of their own with a joint of the same name as on the body. Moving
        // the creature shows whether the two stay together or only met where it was built.
        actor.Transform.Position += new Vector3(3, 0, 1);
        Frames(2);
        var shoulder = actor.BodySkeletonMap["L_Wing_00_Jnt"].bone.Position;
        Assert.True(Vector3.Distance(shoulder, actor.WingSkeletonMap["L_Wing_00_Jnt"].bone.Position) < 1e-3f);
        Assert.True(
            Vector3.Distance(shoulder, actor.GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.WINGS)!.instanceRenderer!.Bounds.Center) < 0.5f);
    }

    /// <summary>
    /// Each entry pairs a way to damage a look with a piece of the error it must cause; an empty
    /// text asks for no error. The entries are functions because they need the look and the charts,
    /// which are there only once the game has started. The last one removes all parts, and the
    /// creature must still show the five usual ones.
    /// </summary>
    public static TheoryData<Action<ActorInfo>, string> Damages => new()
    {
        { look => look.actorClassDefID = "999999", "shown as Class00_RedFox" },
        { look => look.bodyParts[1].bodyPartDefID = "999999", "It is left out" },
        { WearWhatIsGone, "can't be shown" },
        { look => look.eyeShapeDefID = look.eyePupilDefID = "999999", "999999" },
        { look => look.bodyParts.Clear(), "" },
    };

    /// <summary>
    /// The part itself is known, but its bundle path leads nowhere, so the failure comes at loading
    /// and not at the lookup. This edits the definition in the charts, not the look.
    /// </summary>
    private static void WearWhatIsGone(ActorInfo look)
    {
        Wear(look, "Class00_RedFox_Head_Marble");
        Part("Class00_RedFox_Head_Marble").BundleIDDefComponent!.bundle.bundlePath = "actors/fox/bodyparts/gone";
    }

    /// <summary>
    /// Delegates can't be serialized as test data, so the cases are listed when the test runs and
    /// not at discovery.
    /// </summary>
    [Theory]
    [MemberData(nameof(Damages), DisableDiscoveryEnumeration = true)]
    public void A_damaged_look_still_gives_a_whole_creature(Action<ActorInfo> damage, string error)
    {
        StartGame();
        var look = LookOf(Fox);
        damage(look);
        AssertComplete(Built(look));
        if (error.Length > 0)
            ExpectErrors(error);
    }

    [Fact]
    public void A_creature_in_a_window_stands_although_no_ground_is_below_it()
    {
        StartGame();
        var shown = ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, LookOf(Fox), new Vector3(0, -500, 0), Quaternion.Identity)!;
        Until(() => shown.BuildState == ActorBuildState.Built, what: "a built creature");
        // Gives the creature a second in which it could begin to fall.
        Run(1);
        Assert.False(shown.AnimationInFalling);
    }

    [Fact]
    public void Creatures_destroyed_while_being_built_leave_nothing()
    {
        StartGame();
        // Destroys creatures after 1, 7, 13 and so on up to 37 frames, to meet the build at
        // different stages.
        for (int frames = 1; frames < 40; frames += 6)
        {
            var actor = Stand(LookOf(Fox));
            Frames(frames);
            actor.SceneObject.Destroy();
        }
        // Loading that was under way may end only after its creature is gone. The wait lets such
        // late results arrive before the search for remains.
        Run(2);
        Assert.Empty(Objects.All<ActorBase>());
        Assert.Empty(Objects.All<SkinVisual>());
    }

    [Fact]
    public void Lantern_wings_shine()
    {
        StartGame();
        var look = LookOf(Cat);
        Wear(look, "Class01_Cat_Wings_Lantern");
        Assert.True(Built(look).GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.WINGS)!.instanceMaterials[0].GetVector("_EmissionColor").X > 0);
    }

    /// <summary>The shader lets an area shine if the last component of its colour is 2.</summary>
    [Fact]
    public void Only_glow_dye_shines()
    {
        StartGame();
        var hat = CraftableItemChartData.AllDefs.First(static def => def.defName == "Clothing_StrawHat");
        var colors = ColorableItemComponent.CreateFromDef(hat);
        // Only area 0 gets the glow dye. It appears in the material as _ColorID1HSV with 2 as its
        // last component, while the next area keeps 1.
        colors.SetColor(BaseDef.GetDefComponent<ColorDefComponent>(CraftableItemDefDefines.DYE_GLOW)!.color, 0);
        var look = LookOf(Fox);
        // Servers and other players get the look as JSON.
        look.clothingItems.Add(FieldJson.Read<ActorInfoClothingItem>(FieldJson.Write(new ActorInfoClothingItem(colors) { attached = true })));
        var material = Built(look).AttachedClothingItems.Single().instanceMaterial!;
        Assert.Equal((2, 1), (material.GetVector("_ColorID1HSV").W, material.GetVector("_ColorID2HSV").W));
    }

    [Fact]
    public void A_change_during_a_build_is_not_lost()
    {
        StartGame();
        var look = LookOf(Fox);
        var actor = Built(look);
        look.SetDirty(ActorInfoDirtyType.FullRebuild, true);
        // Waits for the middle of the rebuild: some parts are attached, but the body is not
        // finished. The new tail must win even if the old one was already attached.
        Until(() => actor.BuildState != ActorBuildState.Built && actor.AttachedBodyParts.Count > 0, what: "the first body part");
        Wear(look, "Class00_RedFox_Tail_Curl");
        Until(() => actor.BuildState == ActorBuildState.Built && !actor.IsAnyDirty && !look.IsRefreshingDirty, what: "the new body");
        Assert.Equal(Part("Class00_RedFox_Tail_Curl").defID,
            actor.GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.TAIL)!.bodyPartInfo.bodyPartDefID);
    }

    /// <summary>Only one creature draws its eyes in each frame. The others wait.</summary>
    [Fact]
    public void Eyes_that_change_while_they_wait_are_drawn_again()
    {
        StartGame();
        ActorInfo[] looks = [LookOf(Fox), LookOf(Fox)];
        ActorBase[] foxes = [.. looks.Select(Built)];
        var shapes = looks[0].EyeShapeDefs;
        // The pause between the two choices grows from 1 to 5 frames, so the second choice meets
        // the foxes at different points of waiting and drawing. Choosing shape 0 first makes shape
        // 1 a real change in every round.
        for (int frames = 1; frames < 6; frames++)
        {
            Choose(0);
            Frames(frames);
            Choose(1);
            Until(() => !foxes.Any(static fox => fox.IsAnyDirty || fox.Info!.IsRefreshingDirty), what: "the eyes");
            Assert.All(foxes, fox => Assert.Contains(fox.HeadBodyPart!.EyeDecalParentGroup!.GetAllInChildren<SpriteVisual>(inactive: true),
                sprite => sprite.Name == shapes[1].defName));
        }

        // Changes both looks in the same frame, so that the two foxes compete for their turn to
        // draw.
        void Choose(int shape) => Array.ForEach(looks, look => look.SetEyeShape(shapes[shape]));
    }
}
