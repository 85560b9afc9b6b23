/*
 * Checks what sets the pace of the game and the size of its picture: the battery, slow frames, the
 * physics of a scene and the developers' resolution scale. Each test starts the game, changes one
 * of these and reads the result from shared state such as FramePace, Clock, Physics and
 * DrawQuality.
 */
using System.Numerics;

namespace Tamsel.Platform.Tests;

public class PaceTests : GameTest
{
    [Fact]
    public void A_low_battery_halves_the_frames_until_it_is_charged()
    {
        StartGame();
        var platform = PlatformManager.instance!;
        platform.SetDeviceQuality(DeviceQualityLevel.Medium);
        // The order matters, because 0.35 keeps the rate from before. Saving begins at 0.3 and
        // ends at 0.4, so a battery that wavers between the two doesn't switch back and forth. A
        // level of -1 leaves the rate at 60.
        foreach (var (battery, rate) in new[] { (-1f, 60), (0.31f, 60), (0.3f, 30), (0.35f, 30), (0.4f, 60) })
        {
            platform.FollowBattery(platform.CurrentDeviceQualitySettings, battery);
            Assert.Equal(rate, FramePace.TargetRate);
        }
        // All changes of the graphics settings also set the quality again.
        for (int change = 0; change < 2; change++)
        {
            platform.SetDeviceQuality(DeviceQualityLevel.Medium);
            platform.FollowBattery(platform.CurrentDeviceQualitySettings, 0.3f);
            Assert.Equal(30, FramePace.TargetRate);
        }
        // At High, even 0.1 doesn't start the low power mode, while 0.3 does at Medium.
        platform.SetDeviceQuality(DeviceQualityLevel.High);
        platform.FollowBattery(platform.CurrentDeviceQualitySettings, 0.1f);
        Assert.False(platform.IsInLowPowerMode);
    }

    [Theory]
    [InlineData(0.01f, 1, 100, CorePlatformManager.PerformanceLevel.Good)]
    [InlineData(0.25f, 1, 4, CorePlatformManager.PerformanceLevel.Terrible)]
    [InlineData(0.01f, 0, 0, CorePlatformManager.PerformanceLevel.Terrible)]
    public void The_frame_rate_is_true_for_slow_frames_and_pauses(
        float seconds, float timeScale, float rate, CorePlatformManager.PerformanceLevel performance)
    {
        // A minute passes here in a moment. The server could not answer requests in time.
        LocalSaveManager.instance.SetBool("AnalyticsOptOut", true);
        StartGame();
        Clock.TimeScale = timeScale;
        // 300 frames of 0.25 are 75 seconds and give 1 / 0.25 = 4 frames per second, and those of
        // 0.01 give 100. With a time scale of 0 the rate is 0, whatever the frames take.
        for (int i = 0; i < 300; i++)
            GameLoop.Frame(seconds);
        Assert.Equal((rate, performance), (MathF.Round(CorePlatformManager.CurrentFPS), CorePlatformManager.CurrentPerformance));
    }

    [Fact]
    public void A_scene_changes_gravity_only_as_long_as_it_is_loaded()
    {
        StartGame();
        // Kept from before the change, so the end is compared with the real values and not with
        // fixed numbers.
        var (gravity, step) = (Physics.Gravity, Clock.FixedDeltaTime);
        var moon = new SceneObject("Moon");
        moon.Add<PhysicsSettingsOverride>(it => it.physicsValueOverrides = new() { gravity = new(0, -1.6f, 0), timeStep = 0.01f });
        Frames();
        Assert.Equal((new Vector3(0, -1.6f, 0), 0.01f), (Physics.Gravity, Clock.FixedDeltaTime));
        moon.Destroy();
        Frames();
        Assert.Equal((gravity, step), (Physics.Gravity, Clock.FixedDeltaTime));
    }

    [Fact]
    public void Developers_draw_the_world_smaller_but_never_larger_than_the_window()
    {
        StartGame();
        CorePlatformManager.IncreaseDynamicResolutionScale();
        Frames();
        // The scale is at 1 from the start, and an increase must not lift it above that.
        Assert.Equal(Vector2.One, DrawQuality.WorldScale);
        for (int i = 0; i < 30; i++)
            CorePlatformManager.DecreaseDynamicResolutionScale();
        Frames();
        Assert.Equal(0.1f, DrawQuality.WorldScale.X, 0.001f);
        Assert.StartsWith("Scale: 0.100x0.100 Resolution: ", CorePlatformManager.DynamicResolutionText);
    }
}
