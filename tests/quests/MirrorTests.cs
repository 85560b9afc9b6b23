/*
 * Checks the mirror and the telescope in the port, which both work through the dialogue window.
 * The tests start a talk with Interact, wait until the window wants an answer and press a button
 * by its name. Meanwhile they look at what the talk changes: the creature's look and whether it is
 * visible, the fog, and the place of the camera. What belongs to the talk alone must be undone
 * when it ends.
 */
using Talker = global::Interaction;

namespace Tamsel.Quests.Tests;

/// <summary>The mirror in the port, in which players can give their creature its first look again.</summary>
public class MirrorTests : WorldTest
{
    private const string Scarf = "42159";

    private static UI_Window_Dialog? Window => CoreWindowManager.GetWindow<UI_Window_Dialog>();
    private static AvatarLookItemComponent Look => UserManager.Me!.ActiveAvatarLookItem!;

    [Fact]
    public void The_first_look_comes_back_only_after_a_question_and_clothes_stay_with_the_player()
    {
        Arrive();
        Travel(LevelDefDefines.MARKETPORT);
        var scarf = UserManager.Me!.Inventory.GetItemByDefId(Scarf)!;
        Look.info.AddClothingItem(scarf);
        // Changed along with the scarf, so that the return to the first look has both a feature of
        // the body and a piece of clothing to undo.
        Look.info.eyeShapeScale = 0.9f;
        var saved = Look.SaveAndApply();
        Until(() => saved.IsCompleted, what: "the saved look");
        // Taken after the save has completed. As text, the whole look can be compared at once, and
        // a change in any written field shows.
        string dressed = FieldJson.Write(Look.info);
        int owned = UserManager.Me.Inventory.All.Count;

        // Answer2 asks for the first look, and Answer0 turns down the question that follows, so
        // nothing may change. Below, Answer1 agrees to it.
        Answer("Answer2", "Answer0");
        Assert.Equal(dressed, FieldJson.Write(Look.info));

        Answer("Answer2", "Answer1");
        // Waits for the saved look and also for the rebuilt body, since either may be ready before
        // the other.
        Until(() => Look is { IsUnsaved: false } && Avatar_Local.instance!.BuildState == ActorBuildState.Built, what: "the first look");
        // The expected values come from the definition of the creature's class, so the test need
        // not know them.
        var first = BaseDef.GetDef(Look.info.actorClassDefID)!.GetComponent<ActorInfoDefComponent>()!.serializedActorInfo;
        Assert.Equal((first.eyeShapeScale, 0), (Look.info.eyeShapeScale, Look.info.clothingItems.Count));
        // The scarf is taken off but not taken away: the inventory has the same size and still
        // holds the same object.
        Assert.Equal(owned, UserManager.Me.Inventory.All.Count);
        Assert.Same(scarf, UserManager.Me.Inventory.GetItemByDefId(Scarf));
    }

    /// <summary>
    /// Goes through one whole talk and returns only when the window is gone, so that a new talk can
    /// follow directly. The last answer given must therefore be one that ends the talk.
    /// </summary>
    private void Answer(params string[] answers)
    {
        Objects.Find("Mirror")!.Get<Talker>()!.Interact();
        foreach (string answer in answers)
        {
            Until(() => Window.OrNull() is { IsWaitingForAnswer: true }, what: "a question");
            Run(0.5f);
            Press(answer);
        }
        Until(() => !Window.Exists(), what: "the end of the talk");
    }

    [Fact]
    public void Players_in_first_person_see_their_creature_in_the_mirror()
    {
        Arrive();
        Travel(LevelDefDefines.MARKETPORT);
        // Nobody walks through it.
        var mirror = Objects.Find("Mirror")!;
        var ahead = mirror.Transform.Forward;
        // The ray starts one unit in front of the mirror at a height of 0.6 and reaches 0.2 beyond
        // its position. The first thing hit must be the mirror or a part of it.
        Assert.True(Physics.Cast(new Ray(mirror.Transform.Position + Vector3.UnitY * 0.6f + ahead, -ahead), out var hit, 1.2f,
            ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore) && hit.Collider.SceneObject.IsBelowOrSame(mirror));
        GameSettingsManager.instance!.ControlMode = GameSettingsManager.ControlSetting.FirstPerson;
        Until(static () => !Avatar_Local.instance!.MeshesAreVisible, what: "the view from the eyes");
        // While the creature is hidden, the effect must give the zero point as its origin.
        Assert.Equal(Vector2.Zero, Objects.All<UI_GainXPFX>()[0].GetOriginPosition());
        Objects.Find("Mirror")!.Get<Talker>()!.Interact();
        Until(static () => Window.OrNull() is { IsWaitingForAnswer: true }, what: "the mirror");
        Assert.True(Avatar_Local.instance!.MeshesAreVisible);
        Press("Answer0");
        Until(static () => !Avatar_Local.instance!.MeshesAreVisible, what: "the view from the eyes again");
    }

    /// <summary>
    /// Low quality draws the fog close, ending at 100. While the telescope is in use it must end
    /// much farther away, or the distant things would be hidden.
    /// </summary>
    [Fact]
    public void The_telescope_shows_distant_things_on_weak_devices()
    {
        Arrive();
        CorePlatformManager.coreInstance!.SetDeviceQuality(DeviceQualityLevel.Low);
        Run(0.5f);
        Assert.Equal(100, Atmosphere.Current.DrawnFog.End);
        Objects.Find("Telescope")!.Get<Talker>()!.Interact();
        Until(static () => Window.OrNull() is { IsWaitingForAnswer: true });
        Run(0.2f);
        // In the land, things near the camera fade away. In the telescope and the mirror they stay.
        Assert.Equal(0.1f, Shader.GetGlobal("_DitherFade_StartDistance").X);
        // It depends on the weather.
        Assert.InRange(Atmosphere.Current.DrawnFog.End, 250, 420);
        // The telescope tells players about the great tree, so no weather may hide it.
        var telescope = Objects.Find("Telescope")!;
        float way = Vector3.Distance(telescope.Transform.Position, telescope.FindBelow("Tree")!.Transform.Position);
        // The fog must end at least a fifth beyond the tree. A tree 200 units away, for example,
        // needs fog that ends beyond 240.
        foreach (var weather in new[] { WeatherState.Clear, WeatherState.Rain })
            Assert.True(SimpleWeatherSystem.instance!.weatherData[(int)weather].skyboxColors.fogEnd > way * 1.2f, $"{weather}");
    }

    [Theory, InlineData(GameSettingsManager.ControlSetting.Standard), InlineData(GameSettingsManager.ControlSetting.FirstPerson)]
    public void Players_who_begin_anew_see_their_creature_from_the_front(GameSettingsManager.ControlSetting view)
    {
        Arrive();
        Travel(LevelDefDefines.MARKETPORT);
        GameSettingsManager.instance!.ControlMode = view;
        Run(1);
        Answer("Answer2", "Answer1");
        Run(1);
        var creature = Avatar_Local.instance!.Transform;
        var way = PlayerCamera.instance!.CachedCamera!.Transform.Position - creature.Position;
        // Measures how far the camera lies ahead of the creature in the direction it faces. Two
        // units in front give 2, two units behind give -2, so more than 1 means a view of its
        // face.
        Assert.True(Vector3.Dot(creature.Forward, way) > 1, $"{way}");
        // The view from the front is only for a while; the usual camera system must be at work
        // again within the limit of 5.
        Until(static () => PlayerCamera.instance!.CachedCameraSystem!.Enabled, 5, "the usual view");
    }
}
