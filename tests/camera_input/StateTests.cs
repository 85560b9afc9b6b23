/*
 * Checks which camera state wins, how views and modifiers blend, and how a volume switches a
 * state. AddState makes states with a fixed place, so X alone tells which one is shown: 100 or
 * 200, or about 0 for the usual view of the creature. AddView makes states that keep the usual
 * view but limit its distance. Tests register and remove these in different orders and let time
 * pass, since most changes are blended.
 */
namespace Tamsel.CameraInput.Tests;

/// <summary>States, transitions, modifiers and volumes of the camera system.</summary>
public class StateTests : CameraTest
{
    /// <summary>A camera state with a fixed place, some units to the right.</summary>
    private static CameraStateDefinition AddState(float x, float seconds)
    {
        var place = new SceneObject($"Place {x}");
        place.Transform.Position = new Vector3(x, 50, 0);
        var definition = new SceneObject($"State {x}").Add<CameraStateDefinition>();
        FieldJson.ReadOver(definition, $$"""{"_cameraState":6,"_transitionDuration":{{seconds}}}""");
        Set(definition, "_parentedCameraStateSettings", new ParentedCameraStateSettings(place, Vector3.Zero, Vector3.Zero));
        return definition;
    }

    private static void Set(object target, string field, object value)
    {
        // Climbs through the base classes because reflection does not return their private fields
        // for a derived type. Types without the field are passed over.
        for (var type = target.GetType(); type is not null; type = type.BaseType)
            type.GetField(field, global::System.Reflection.BindingFlags.Instance | global::System.Reflection.BindingFlags.NonPublic)?.SetValue(target,
                value);
    }

    private static float X => Eye.Transform.Position.X;

    [Fact]
    public void The_last_state_is_shown_and_taking_it_back_shows_the_one_before()
    {
        StartBehindCreature();
        // Nothing may push the camera away from its place, because X is compared exactly.
        CameraCollision.Instance!.UseCameraCollision = false;
        // The first state is shown at once and the second takes a second, so half a second later
        // the camera is between 100 and 200.
        var (a, b) = (AddState(100, 0), AddState(200, 1));
        System.RegisterCameraState(a);
        Frames(2);
        Assert.Equal(100, X);
        System.RegisterCameraState(b);
        Run(0.5f);
        Assert.InRange(X, 120, 180);
        Run(1);
        Assert.Equal(200, X);

        System.UnregisterCameraState(a); // not the active state, so nothing changes
        Frames(2);
        Assert.Equal(200, X);
        // The first state was already taken back, so this leads to the usual view and not to 100.
        System.UnregisterCameraState(b);
        Run(3);
        Assert.InRange(X, -1, 1);

        System.RegisterCameraState(a);
        System.UnregisterCameraState(a); // removed before it became active
        Run(1);
        Assert.InRange(X, -1, 1);
    }

    /// <summary>The usual view of the creature, but from a distance of its own.</summary>
    private static CameraStateDefinition AddView(float distance, float range = 0.1f)
    {
        var definition = new SceneObject($"View {distance}").Add<CameraStateDefinition>();
        FieldJson.ReadOver(definition, """{"_cameraState":7,"_transitionDuration":0.3}""");
        var settings = new TamselCameraStateSettings();
        // The distance may vary only between these two values: AddView(3) allows 3 to 3.1, which
        // forces the camera to about 3.
        Set(settings, "_mouseZoomingDistance", new Vector2(distance, distance + range));
        Set(definition, "_tamselStateSettings", settings);
        return definition;
    }

    [Fact]
    public void An_earlier_view_has_its_own_distance_again_when_the_later_one_ends()
    {
        StartBehindCreature();
        var (near, far) = (AddView(3), AddView(9));
        System.RegisterCameraState(near);
        Run(2);
        Assert.InRange(TamselCamera.OrbitDistance, 2.9f, 3.2f);
        System.RegisterCameraState(far);
        Frames(3);
        // Only three frames into the blend from 3 to 9, so the distance must still be on its way.
        Assert.InRange(TamselCamera.OrbitDistance, 3, 8); // no jump
        Run(2);
        Assert.InRange(TamselCamera.OrbitDistance, 8.9f, 9.2f);
        System.UnregisterCameraState(far);
        Run(2);
        Assert.InRange(TamselCamera.OrbitDistance, 2.9f, 3.2f);
    }

    [Fact]
    public void The_camera_goes_back_to_the_distance_of_the_player_after_a_view_that_did_not_allow_it()
    {
        StartBehindCreature();
        Run(2);
        float own = TamselCamera.OrbitDistance;
        System.RegisterCameraState(AddView(1));
        Run(2);
        Assert.InRange(TamselCamera.OrbitDistance, 0.9f, 1.2f);
        // This view allows 1 to 16, so the player's own distance fits again. It has to come back
        // from before the narrow view, not stay near 1.
        System.RegisterCameraState(AddView(1, range: 15));
        Run(2);
        Assert.Equal(own, TamselCamera.OrbitDistance, 0.1f);
    }

    [Fact]
    public void A_modifier_fades_in_and_out_turns_back_half_way_and_leaves_nothing_behind()
    {
        StartBehindCreature();
        float before = Eye.FieldOfView;
        var wide = new SceneObject("Wide").Add<CameraFOVModifier>(it => it.FieldOfView = 100);
        Assert.True(wide.Enable());
        Run(1.2f);
        Assert.Equal(100, Eye.FieldOfView, 0.01f);
        wide.Disable();
        Run(0.5f);
        // The modifier is caught half way out, at least 5 away from both ends, so that enabling it
        // again starts from the middle of a fade.
        Assert.InRange(Eye.FieldOfView, before + 5, 95);
        wide.Enable();
        Run(1.2f);
        Assert.Equal(100, Eye.FieldOfView, 0.01f);
        wide.Disable();
        Run(1.2f);
        Assert.Equal(before, Eye.FieldOfView, 0.01f);
        // A modifier must stay listed while it fades out and be gone once the fade is over.
        Assert.Empty(System.CameraStateModifiers);
    }

    [Fact]
    public void A_volume_with_a_gate_follows_its_flag_while_somebody_is_inside()
    {
        StartBehindCreature();
        CameraCollision.Instance!.UseCameraCollision = false;
        var state = AddState(100, 0);
        var volume = new SceneObject("Volume");
        volume.Transform.Position = new Vector3(0, 0, 20);
        volume.Add<CameraStateTransitionTrigger>(it => it.TargetCameraStateDefinition = state);
        // The gate ties the volume to the flag "open", so being inside is not enough to show the
        // state.
        volume.Add<UserDefinedFlagTriggerGate>(it => FieldJson.ReadOver(it, """{"_userDefinedFlagName":"open"}"""));
        Creature.SceneObject.Add<SphereCollider>();
        Frames(2);
        Creature.Transform.Position = new Vector3(0, 0, 20);
        Run(1);
        Assert.InRange(X, -1, 1);
        System.SetUserDefinedFlagValue("open", true);
        // The state has a transition of 0 seconds, so a few frames are enough; going back to the
        // usual view is blended and gets 3 seconds.
        Frames(5);
        Assert.Equal(100, X);
        System.SetUserDefinedFlagValue("open", false);
        Run(3);
        Assert.InRange(X, -1, 1);
        System.SetUserDefinedFlagValue("open", true);
        Run(1);
        Assert.Equal(100, X);
        // The flag stays true here, so only leaving the volume can end the state.
        Creature.Transform.Position = Vector3.Zero;
        Run(3);
        Assert.InRange(X, -1, 1);
    }
}
