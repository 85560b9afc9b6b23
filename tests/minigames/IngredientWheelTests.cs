/*
 * Fills the wheel with ingredients and steps the game at several frame rates to check that they
 * settle. The test waits, measures with Restlessness, turns the wheel, waits again and measures
 * once more.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>The ingredients on the turning wheel of the beetle kitchen.</summary>
public class IngredientWheelTests : LevelTest
{
    private const CodeColor SixColors = CodeColor.Red | CodeColor.Yellow | CodeColor.Blue | CodeColor.Green | CodeColor.Orange | CodeColor.Purple;

    private static IngredientWheel Wheel => Objects.First<IngredientWheel>()!;

    private static List<CodeBreakerIngredient> Ingredients => [.. Objects.All<CodeBreakerIngredient>().Where(static it => it.SceneObject.Active)];

    /// <summary>The longest way of any ingredient during half a second.</summary>
    private static float Restlessness(float frame)
    {
        var before = Ingredients.ToDictionary(static it => it, static it => it.Transform.Position);
        float most = 0;
        for (float time = 0; time < 0.5f; time += frame)
        {
            Frame(frame);
            // Takes the distance from the starting place, not the length of the path, and keeps
            // the greatest of all frames, so a swing that returns is still seen.
            most = MathF.Max(most, before.Max(static known => Vector3.Distance(known.Key.Transform.Position, known.Value)));
        }
        return most;
    }

    [Theory]
    [InlineData(12)]
    [InlineData(30)]
    [InlineData(144)]
    public void Thirty_ingredients_come_to_rest(int framesPerSecond)
    {
        LoadLevel("BeetleKitchen");
        float frame = 1f / framesPerSecond;
        // Steps with the frame length under test: 5 seconds take about 60 frames at 12 per second
        // and 720 at 144.
        void Run(float seconds)
        {
            for (float time = 0; time < seconds; time += frame)
                Frame(frame);
        }

        Wheel.Setup(SixColors, 15);
        Run(5);
        Assert.Equal(30, Ingredients.Count);
        Assert.InRange(Restlessness(frame), 0, 0.005f);

        // A quick turn mixes them up. Each stays in its own compartment.
        var body = Wheel.Get<RigidBody>()!;
        var drag = Wheel.dragWheel!;
        for (int stop = 1; stop <= 4; stop++)
        {
            drag.TurnTo(stop * 120);
            Run(2);
        }
        Run(3);
        Assert.Equal(30, Ingredients.Count);
        foreach (var ingredient in Ingredients)
        {
            // An ingredient that slipped into a compartment of another colour would be nearest to
            // that one's spawner.
            var nearest = Wheel.FindNearestSpawner(ingredient.Transform.Position)!;
            Assert.Equal(ingredient.color, nearest.ingredientPrefab!.color);
        }
        Assert.InRange(Restlessness(frame), 0, 0.005f);
    }
}
