/*
 * Loads furniture through its definition and checks that light, movement, music and clock hands
 * behave as they should. Place brings the player into the world, loads one piece below a
 * SanctuaryObjectBase and returns it once the model is there; the tests of switched lamps, moving
 * furniture and music begin with it. They then set a state by its number, let time pass and look
 * at the result. Each test destroys what it placed and runs a frame.
 */
namespace Tamsel.Sanctuary.Tests;

/// <summary>Furniture that creatures can use, such as lamps.</summary>
public class StateTests : WorldTest
{
    private SanctuaryObjectBase Place(string furniture)
    {
        Arrive();
        var def = CraftableItemChartData.GetDefWithDefName(furniture)!;
        var place = new SceneObject(furniture);
        // The base is on the object before the model loads, and afterwards its list must hold two
        // states. The test of lamps counts on that: state 2 has to act like state 0.
        var thing = place.Add<SanctuaryObjectBase>();
        bool isLoaded = false;
        def.GetComponent<SanctuaryItemGetModelDefComponent>()!.GetModel(place, place, _ => isLoaded = true, def: def);
        Until(() => isLoaded, what: furniture);
        Assert.Equal(2, thing.stateList.Count);
        return thing;
    }

    [Theory]
    [InlineData("Furniture_MushroomLamp")]
    [InlineData("Furniture_MoonLamp")]
    public void A_lamp_goes_off_and_on(string furniture)
    {
        var lamp = Place(furniture);
        bool Shines() => lamp.GetInChildren<Light>().Exists();
        lamp.ChangeInteractableState(true, 0);
        Assert.True(Shines());
        var use = lamp.GetInChildren<SanctuaryObject_Interactable>()!;
        use.RequestInteraction(Interactable.EInteractableMessage.Start);
        Assert.True(use.Get<TamselAudioBehaviour>().Exists(), "The switch is silent.");
        use.RequestInteraction(Interactable.EInteractableMessage.Cancel);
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
            // The dot product of two rotations is the cosine of half the angle between them, so
            // 0.999 stands for a turn of about 5 degrees. The sign is dropped because a quaternion
            // and its negative are the same rotation.
            return MathF.Abs(Quaternion.Dot(before, moving.Rotation)) < 0.999f;
        }
        // Each step adds one to the state, so the furniture must stand still and move in turn.
        foreach (bool moves in new[] { false, true, false, true })
        {
            thing.ChangeInteractableState(true, thing.interactableState + 1);
            Assert.Equal(moves, Moves());
        }
        thing.SceneObject.Destroy();
        Frames(1);
    }

    [Fact]
    public void The_clock_that_is_right_shows_the_players_time()
    {
        Arrive();
        var place = new SceneObject("Place");
        var def = CraftableItemChartData.GetDefWithDefName("Furniture_RightClock")!;
        SceneObject? clock = null;
        def.GetComponent<SanctuaryItemGetModelDefComponent>()!.GetModel(place, place, loaded => clock = loaded, def: def);
        Until(() => clock.Exists(), what: "the clock");
        Frames(2);
        double minutes = CoreDateUtils.Now.ToLocalTime().TimeOfDay.TotalMinutes;
        // At 15:30, 930 minutes have passed: the hour hand belongs at 465 % 360 = 105 degrees and
        // the minute hand at 5580 % 360 = 180. DeltaAngle takes the short way round, so 359 and 1
        // are only 2 apart.
        float Error(string hand, double angle) => MathF.Abs(Maths.DeltaAngle((float)(angle % 360),
            clock!.GetAllInChildren<Transform>().Find(it => it.Name == hand)!.LocalAngles.Z));
        Assert.InRange(Error("Hour", minutes / 2), 0, 1);
        // One minute is 6 degrees, so a hand that moves only at full minutes still passes.
        Assert.InRange(Error("Minute", minutes * 6), 0, 7);
        place.Destroy();
        Frames(1);
    }

    [Fact]
    public void Everything_among_the_lights_shines()
    {
        Arrive();
        // Definitions without a category drop out here, as null is not Lighting. Place would not
        // do for the others, since it demands two states.
        foreach (var def in CraftableItemChartData.AllDefs.Where(static def =>
            def.GetComponent<SanctuaryItemCategoryDefComponent>()?.category == SanctuaryItemCategory.Lighting))
        {
            var place = new SceneObject(def.defName);
            var thing = place.Add<SanctuaryObjectBase>();
            bool isLoaded = false;
            def.GetComponent<SanctuaryItemGetModelDefComponent>()!.GetModel(place, place, _ => isLoaded = true, def: def);
            Until(() => isLoaded, what: def.defName);
            thing.ChangeInteractableState(true, 0);
            Assert.True(thing.GetInChildren<Light>().Exists(), $"{def.defName} gives no light.");
            place.Destroy();
        }
        Frames(1);
    }

    [Theory]
    [InlineData("Furniture_Radio")]
    [InlineData("Furniture_MusicBox")]
    public void Beside_furniture_that_plays_the_level_has_no_music(string furniture)
    {
        var thing = Place(furniture);
        Until(static () => AudioSystem.FindGroup("group:/Music/World") is not null);
        var music = AudioSystem.FindGroup("group:/Music/World")!;
        thing.Transform.Position = Avatar_Local.instance!.Transform.Position;
        thing.ChangeInteractableState(true, 1);
        Run(1.5f);
        // The volume must be exactly 0, so any fading has to be over within the 1.5 seconds.
        Assert.Equal(0, music.Volume);
        thing.Transform.Position += new Vector3(40, 0, 0);
        Run(1.5f);
        Assert.Equal(1, music.Volume);
        thing.SceneObject.Destroy();
        Frames(1);
    }
}
