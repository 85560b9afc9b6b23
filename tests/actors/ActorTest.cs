namespace Tamsel.Actors.Tests;

/// <summary>Creatures in the running game, built from the real content, without a level around them.</summary>
public abstract class ActorTest : GameTest
{
    protected const string Fox = "1929", Cat = "2757";

    /// <summary>A copy of the look that creatures of a class begin with.</summary>
    protected static ActorInfo LookOf(string classDefID) =>
        BaseDef.GetDefComponent<ActorInfoDefComponent>(classDefID)!.serializedActorInfo.Clone<ActorInfo>();

    protected static void Wear(ActorInfo look, string defName) => look.SetBodyPart(Part(defName));

    protected static ActorBodyPartDefComponent Part(string defName) =>
        CraftableItemChartData.AllDefs.First(def => def.defName == defName).GetComponent<ActorBodyPartDefComponent>()!;

    protected static ActorBase Stand(ActorInfo look, Vector3 place = default)
    {
        var holder = new SceneObject("Creature");
        holder.Transform.Position = place;
        var actor = holder.Add<ActorBase>();
        actor.SetNewInfo(look);
        return actor;
    }

    protected ActorBase Built(ActorInfo look)
    {
        var actor = Stand(look);
        Until(() => actor.BuildState == ActorBuildState.Built, what: "a built creature");
        return actor;
    }
}
