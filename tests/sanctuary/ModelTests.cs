/*
 * Checks that the four components which load sanctuary models hand their caller a living object,
 * whether or not a model lies at the definition's path. Define writes the JSON of a definition and
 * reads it into a BaseDef; the test runs each loader on it and waits for the callback, since the
 * model may arrive some frames later. A Visual below the object tells a real model from an empty
 * one.
 */
namespace Tamsel.Sanctuary.Tests;

/// <summary>Definitions of things for homes load their models.</summary>
public class ModelTests : ItemsTest
{
    private const string Armchair = "sanctuary/furniture/island/armchair";

    /// <summary>A definition whose parts all lie at one path.</summary>
    private static BaseDef Define(string path)
    {
        // With two dollar signs only doubled braces insert a value, so the single ones stay in the
        // JSON.
        string bundle = $$"""{"bundlePath":"{{path}}"}""";
        string Part(string name, string json) => $$"""{"componentClass":"{{name}}","componentJSON":{{json}}}""";
        string[] parts =
        [
            Part("BundleIDDefComponent", $$"""{"bundle":{{bundle}}}"""), Part("SeedMaturedBundleComponent", $$"""{"bundle":{{bundle}}}"""),
            Part("DefaultColorsDefComponent", """{"defaultColors":[{"_hsv":"500,600,700"}]}"""),
            Part("SanctuaryGreenhouseDefComponent", $$"""{"interiorBundle":{{bundle}}}"""), Part("SanctuaryHouseItemGetModelDefComponent", "{}"),
            Part("SanctuaryIslandGetModelDefComponent", "{}"), Part("SeedMaturedGetModelDefComponent", "{}"),
            Part("SanctuaryGreenhouseInteriorGetModelDefComponent", "{}"),
        ];
        var def = new BaseDef { defID = "7", defName = "Odd" };
        DefJson.Read($$"""{"components":[{{string.Join(',', parts)}}]}""", def);
        return def;
    }

    [Fact]
    public void Parts_of_homes_come_with_their_colours_or_as_an_empty_object()
    {
        EnterMain();
        var parent = new SceneObject("Garden");
        foreach (string path in new[] { Armchair, "nowhere" })
        {
            var def = Define(path);
            var loads = new List<Action<Action<SceneObject?>>>
            {
                take => def.GetComponent<SanctuaryHouseItemGetModelDefComponent>()!.GetModel(parent, parent, take, def: def),
                take => def.GetComponent<SanctuaryIslandGetModelDefComponent>()!.GetModel(parent, parent, take, def: def),
                take => def.GetComponent<SeedMaturedGetModelDefComponent>()!.GetModel(parent, parent, take, def: def),
                take => def.GetComponent<SanctuaryGreenhouseInteriorGetModelDefComponent>()!.GetModel(parent, parent, take, def: def),
            };
            foreach (var load in loads)
            {
                SceneObject? model = null;
                load(loaded => model = loaded);
                Until(() => model.Exists());
                Assert.True(model!.Active);
                // For "nowhere" the object must be there and active all the same, but hold no
                // Visual.
                Assert.Equal(path == Armchair, model.GetInChildren<Visual>().Exists());
            }
        }
        // Without a definition there is nothing to load.
        bool wasCalled = false;
        // The flag becomes true only if the callback runs with a missing model. A callback that
        // never comes fails in the wait below.
        Define(Armchair).GetComponent<SanctuaryGreenhouseInteriorGetModelDefComponent>()!
            .GetModel(parent, parent, model => wasCalled = !model.Exists());
        Until(() => wasCalled);
    }
}
