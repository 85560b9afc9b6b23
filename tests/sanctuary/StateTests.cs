namespace Tamsel.Sanctuary.Tests;

/// <summary>Furniture that creatures can use, such as lamps.</summary>
public class StateTests : WorldTest
{
    private SanctuaryObjectBase Place(string furniture)
    {
        Arrive();
        var def = CraftableItemChartData.GetDefWithDefName(furniture)!;
        var place = new SceneObject(furniture);
        var thing = place.Add<SanctuaryObjectBase>();
        bool isLoaded = false;
        def.GetComponent<SanctuaryItemGetModelDefComponent>()!.GetModel(place, place, _ => isLoaded = true, def: def);
        Until(() => isLoaded, what: furniture);
        Assert.Equal(2, thing.stateList.Count);
        return thing;
    }

    [Fact]
    public void A_lamp_goes_off_and_on()
    {
        var lamp = Place("Furniture_MushroomLamp");
        bool Shines() => lamp.GetInChildren<Light>().Exists();
        lamp.ChangeInteractableState(true, 0);
        Assert.True(Shines());
        lamp.ChangeInteractableState(true, 1);
        Assert.False(Shines());
        lamp.ChangeInteractableState(true, 2);
        Assert.True(Shines());
        lamp.SceneObject.Destroy();
        Frames(1);
    }

    [Theory]
    [InlineData("Furniture_Fan", "Blades")]
    [InlineData("Furniture_MoonSwing", "Seat")]
    public void Some_furniture_moves_until_it_is_stopped(string furniture, string part)
    {
        var thing = Place(furniture);
        bool Moves()
        {
            Frames(2);
            var moving = thing.GetAllInChildren<Transform>().Find(it => it.Name == part)!;
            var before = moving.Rotation;
            Run(0.3f);
            return MathF.Abs(Quaternion.Dot(before, moving.Rotation)) < 0.999f;
        }
        foreach (bool moves in new[] { false, true, false, true })
        {
            thing.ChangeInteractableState(true, thing.interactableState + 1);
            Assert.Equal(moves, Moves());
        }
        thing.SceneObject.Destroy();
        Frames(1);
    }
}
