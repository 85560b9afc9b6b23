namespace Tamsel.Minigames.Tests;

/// <summary>The ingredients on the turning wheel of the beetle kitchen.</summary>
public class IngredientWheelTests : LevelTest
{
    private const CodeColor SixColors = CodeColor.Red | CodeColor.Yellow | CodeColor.Blue | CodeColor.Green | CodeColor.Orange | CodeColor.Purple;

    private static IngredientWheel Wheel => Objects.First<IngredientWheel>()!;

    private static List<CodeBreakerIngredient> Ingredients => [.. Objects.All<CodeBreakerIngredient>().Where(static it => it.SceneObject.Active)];

    /// <summary>Waits until the last ingredient has rolled to its place. Then, one may slip now and then, but none may tremble.</summary>
    private static void ComeToRest(float frame)
    {
        int tries = 0, slips = 0;
        do
        {
            while (Restlessness(frame, 0.5f) > 0.001f)
                Assert.True(++tries < 30, "The ingredients never lie still.");
        }
        while (Restlessness(frame, 1.5f) > 0.005f && ++slips < 3);
        Assert.True(slips < 3, "The ingredients tremble.");
    }

    /// <summary>The longest way of any ingredient during some seconds.</summary>
    private static float Restlessness(float frame, float seconds)
    {
        var before = Ingredients.ToDictionary(static it => it, static it => it.Transform.Position);
        float most = 0;
        for (float time = 0; time < seconds; time += frame)
        {
            Frame(frame);
            most = MathF.Max(most, before.Max(static known => Vector3.Distance(known.Key.Transform.Position, known.Value)));
        }
        return most;
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void Thirty_ingredients_come_to_rest(int framesPerSecond)
    {
        LoadLevel("BeetleKitchen");
        float frame = 1f / framesPerSecond;
        void Run(float seconds)
        {
            for (float time = 0; time < seconds; time += frame)
                Frame(frame);
        }

        Wheel.Setup(SixColors, 15);
        Run(3);
        Assert.Equal(30, Ingredients.Count);
        ComeToRest(frame);

        // A quick turn mixes them up. Each stays in its own compartment.
        var body = Wheel.Get<RigidBody>()!;
        var drag = Wheel.dragWheel!;
        for (int stop = 1; stop <= 4; stop++)
        {
            drag.TurnTo(stop * 120);
            Run(2);
        }
        ComeToRest(frame);
        Assert.Equal(30, Ingredients.Count);
        foreach (var ingredient in Ingredients)
        {
            var nearest = Wheel.FindNearestSpawner(ingredient.Transform.Position)!;
            Assert.Equal(ingredient.color, nearest.ingredientPrefab!.color);
        }
    }
}
