/*
 * Drives a walking character through a graph step and checks both outcomes, arrival and failure.
 * The graph reports its result to a callback, which the tests keep in a nullable flag: null means
 * no result yet. One character is stopped midway and started again; the other has no ground to
 * walk on.
 */
namespace Tamsel.Quests.Tests;

/// <summary>Characters that walk because a graph says so.</summary>
public class CharacterWalkTests : GameTest
{
    private static SceneObject At(string name, float x) => new(name) { Transform = { Position = new Vector3(x, 0, 0) } };

    [Fact]
    public void A_character_walks_to_a_place_and_stops_when_the_graph_does()
    {
        StartGame();
        // The box is 1 high and centred at -0.5, so its top lies at height 0, where the characters
        // stand, and it reaches from -20 to 20, well past the goal at 6.
        At("Ground", 0).Add<BoxCollider>(ground => (ground.Size, ground.Center) = (new Vector3(40, 1, 40), new Vector3(0, -0.5f, 0)));
        var character = At("Character", 0);
        var face = character.Add<FaceLocalPlayer>();
        bool? success = null;
        var graph = character.Add<GraphOwner>(owner =>
        {
            owner.StartsWhen = GraphStart.Asked;
            owner.Steps = new NavigateToTransform
            {
                navigationAgent = character.Add<WalkAgent>(), destinationTransform = At("Goal", 6).Transform, speed = 3,
            };
        });
        graph.StartGraph(result => success = result);
        Run(1);
        // At speed 3, one second covers about 3 of the 6 units, so the character is under way but
        // not there.
        Assert.InRange(character.Transform.Position.X, 1, 4);
        Assert.False(face.Enabled);

        graph.Stop(false);
        float stopped = character.Transform.Position.X;
        Run(0.5f);
        Assert.Equal((stopped, true), (character.Transform.Position.X, face.Enabled));

        graph.StartGraph(result => success = result);
        // Waits for true rather than for any result, so a false left from the stopped run can't
        // end the wait.
        Until(() => success == true);
        Assert.Equal(6, character.Transform.Position.X, 0.2f);
    }

    [Fact]
    public void Without_ground_the_walk_fails()
    {
        StartGame();
        var character = At("Character", 0);
        bool? success = null;
        character.Add<GraphOwner>(owner =>
        {
            owner.StartsWhen = GraphStart.Asked;
            owner.Steps = new NavigateToTransform { navigationAgent = character.Add<WalkAgent>(), destinationTransform = At("Goal", 6).Transform };
        }).StartGraph(result => success = result);
        Until(() => success is not null);
        Assert.False(success);
    }
}
