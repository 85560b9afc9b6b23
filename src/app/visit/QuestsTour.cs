using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plays the quest of the dark lighthouse.</summary>
internal sealed class QuestsTour : Tour
{
    private static readonly Vector3 _quill = new(-5.6f, 0, -24.6f), _updraft = new(-9, 0, 20.5f);

    /// <summary>Before the tours that gather berries and put wings on.</summary>
    internal override int Order => 45;

    private static Quest? Quest => QuestManager.instance!.PrimaryQuest;

    private static int Objective => QuestManager.instance!.ObjectiveOf(QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1);

    private static Step Reached(int objective) => new($"objective {objective}", () => Objective == objective, 30);

    internal override IEnumerable<Step> Steps()
    {
        yield return Reached(0);
        yield return Step.Frames(60);
        yield return Step.Picture("tracker");
        yield return VisitorLegs.WalkTo("the harbour master", _quill);
        foreach (var step in VisitorTalk.TalkToTheEnd())
            yield return step;
        yield return Reached(1);
        foreach (var (x, z) in new[] { (-5.8f, 5.6f), (-11.4f, -0.2f), (-8.2f, -2.2f) })
        {
            yield return VisitorLegs.WalkTo("the wood", new Vector3(-6, 0, -4), Key.LeftShift);
            foreach (var step in Gather(new Vector3(x, 0, z)))
                yield return step;
        }
        yield return Reached(2);
        yield return VisitorLegs.WalkTo("the hill", new Vector3(-6, 0, 2), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the path", new Vector3(-9, 0, 7.5f), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the lighthouse", new Vector3(-11.6f, 0, 10));
        foreach (var step in VisitorTalk.TalkToTheEnd())
            yield return step;
        yield return Reached(3);
        foreach (var step in Glide())
            yield return step;
        yield return Reached(4);
    }

    private static IEnumerable<Step> Gather(Vector3 bush)
    {
        int before = 0;
        yield return VisitorLegs.WalkTo("the berries", bush);
        yield return new("the offer to gather", static () => InteractionManager.instance!.PrimaryInteractable is HarvestPoint, 90);
        yield return Step.Do("the key", () =>
        {
            before = Quest!.CurrentObjective.Tasks[0].CurrentProgress;
            Hand.Hold(Key.E);
        });
        yield return new("berries", () => Objective > 1 || Quest!.CurrentObjective.Tasks[0].CurrentProgress > before);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.E));
    }

    private static IEnumerable<Step> Glide()
    {
        var ribbon = Objects.Find("Ribbon")!.Transform.Position;
        yield return VisitorLegs.WalkTo("the back of the lighthouse", new Vector3(-10, 0, 15));
        yield return VisitorLegs.WalkTo("the rising air", _updraft);
        yield return new("wings", static () => Avatar_Local.instance.OrNull() is { HasWings: true, BuildState: ActorBuildState.Built });
        yield return Step.Do("the key to jump", static () => Hand.Hold(Key.Space));
        yield return new("a jump", static () => !Avatar_Local.instance!.IsGrounded);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.Space));
        yield return Step.Frames(4);
        yield return Step.Do("the key to glide", static () => Hand.Hold(Key.Space));
        yield return new("a glide", static () => Avatar_Local.instance!.GlideState == ActorBase.EGlideState.Gliding);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.Space));
        yield return new("the height", () => Avatar_Local.instance!.Transform.Position.Y > ribbon.Y + 3);
        yield return Step.Picture("height");
        yield return VisitorLegs.WalkUntil("the ribbon", ribbon, static () => Objective > 3);
        yield return Step.Picture("ribbon");
        yield return VisitorLegs.WalkTo("the meadow", new Vector3(-1, 0, -8));
        yield return new("the landing", static () => Avatar_Local.instance!.IsGrounded);
    }
}
