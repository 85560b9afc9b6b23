namespace Tamsel.Sanctuary.Tests;

/// <summary>Furniture that creatures can use, such as lamps.</summary>
public class StateTests : WorldTest
{
    [Fact]
    public void A_lamp_goes_off_and_on()
    {
        Arrive();
        var def = CraftableItemChartData.AllDefs.First(static def => def.defName == "Furniture_MushroomLamp");
        var place = new SceneObject("Lamp");
        var lamp = place.Add<SanctuaryObjectBase>();
        SceneObject? model = null;
        def.GetComponent<SanctuaryItemGetModelDefComponent>()!.GetModel(place, place, loaded => model = loaded, def: def);
        Until(() => model.Exists(), what: "the lamp");
        Assert.Equal(2, lamp.stateList.Count);

        lamp.ChangeInteractableState(true, 0);
        Assert.True(model!.GetInChildren<Light>().Exists());
        lamp.ChangeInteractableState(true, 1);
        Assert.False(model.GetInChildren<Light>().Exists());
        lamp.ChangeInteractableState(true, 2);
        Assert.True(model.GetInChildren<Light>().Exists());
        place.Destroy();
        Frames(1);
    }
}
