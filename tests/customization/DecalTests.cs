/*
 * Tries out decals on a creature's look directly through ActorInfo, without opening a window. Each
 * test enters the game first, clones the active look and changes that clone, so the active look
 * stays as it was. The clone finds the body part of a decal, keeps the layers in order and reports
 * changes through its events, which the tests collect in lists and compare at the end.
 */
using System.Numerics;

namespace Tamsel.Customization.Tests;

public class DecalTests : ItemsTest
{
    private const string Star = "40461", Heart = "40462";

    private static BaseDef Def(string id) => CraftableItemChartData.GetDefWithDefID(id)!;

    [Fact]
    public void Decals_come_go_and_change_places()
    {
        Enter();
        var look = Me.ActiveAvatarAppearance!.Clone<ActorInfo>();
        List<string> told = [];
        look.OnDecalAdded += entry => told.Add("+" + entry.defID);
        look.OnDecalRemoved += entry => told.Add("-" + entry.defID);

        var star = look.AddDecal(Def(Star))!;
        var heart = look.AddDecal(Def(Heart))!;
        var part = look.GetDecalBodyPart(star)!;
        Assert.Equal((new Vector2(0.5f), 0.2f, false), ((Vector2)star.position, star.Scale, star.isDefault));
        look.MoveDecalUp(heart, part);
        // The heart and the star are the only two here, so a single step down is enough to
        // exchange top and bottom.
        Assert.True(look.DecalIsAtTopLayer(heart, part) && look.DecalIsAtBottomLayer(star, part));
        look.MoveDecalDown(heart, part);
        Assert.True(look.DecalIsAtTopLayer(star, part) && look.DecalIsAtBottomLayer(heart, part));

        look.SetDecalScale(0.4f, star, part);
        var copy = look.AddDuplicateDecal(star)!;
        Assert.Equal((Star, 0.4f), (copy.defID, copy.Scale));
        var other = look.AttachedBodyParts[1];
        look.SetDecalBodyPart(copy, part, other);
        Assert.Same(other, look.GetDecalBodyPart(copy));
        look.RemoveDecal(copy);
        // The copy no longer lies on any body part, so nothing is added and no event is raised.
        Assert.Null(look.AddDuplicateDecal(copy));
        look.RemoveAllDecals();
        // The last two entries come from RemoveAllDecals. The heart goes first because it was
        // moved below the star, although the star was added earlier.
        Assert.Equal([$"+{Star}", $"+{Heart}", $"+{Star}", $"-{Star}", $"-{Heart}", $"-{Star}"], told);

        // Eyes belong to the body part itself, not to the player's look.
        var head = look.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.HEAD)!;
        var eyes = look.AddDuplicateDecal(head.EyeDecalEntries.Single())!;
        Assert.Empty(head.DecalEntries);
        Assert.Contains(eyes, head.BodyPartDefComponent!.eyeDecals);
        look.RemoveDecal(eyes);
        Assert.Single(head.EyeDecalEntries);
    }

    [Fact]
    public void Parts_of_the_body_bring_patterns_once()
    {
        Enter();
        var look = Me.ActiveAvatarAppearance!.Clone<ActorInfo>();
        var node = look.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.LEGS)!;
        var (usual, parade) = (node.BodyPartDefComponent!, BaseDef.GetDefComponent<ActorBodyPartDefComponent>("72410")!);
        look.SetBodyPart(parade);
        var legs = look.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.LEGS)!;
        Assert.True(legs.DecalEntries.Single().isDefault);
        Assert.Empty(legs.DecalEntriesWithoutDefaults);
        // Whoever has removed them doesn't get them again, and others still do.
        look.RemoveDecal(legs.DecalEntries[0]);
        // The part has to be changed away and back, because setting a part is what brings its
        // patterns.
        look.SetBodyPart(usual);
        look.SetBodyPart(parade);
        Assert.Empty(legs.DecalEntries);
        var other = Me.ActiveAvatarAppearance!.Clone<ActorInfo>();
        other.SetBodyPart(parade);
        Assert.Equal(1, other.DecalCount);
    }

    [Fact]
    public void Hiding_a_decal_is_told_once()
    {
        Enter();
        var look = Me.ActiveAvatarAppearance!.Clone<ActorInfo>();
        var star = look.AddDecal(Def(Star))!;
        List<bool> seen = [];
        star.OnDecalVisibilityChanged += seen.Add;
        foreach (bool shown in new[] { true, false, false, true })
            look.SetDecalEnabled(shown, star, look.GetDecalBodyPart(star)!);
        // Only real changes count: the first true finds the star already visible, and the second
        // false finds it already hidden.
        Assert.Equal([false, true], seen);
    }
}
