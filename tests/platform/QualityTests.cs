/*
 * Checks how a device quality level turns into resolution, frame rate, asset quality and shadow
 * distance. StartWithSettings starts the game core with the settings and platform managers, then
 * the tests choose levels with SetDeviceQuality and read the outcome from Screen, FramePace and
 * DrawQuality.
 */
using Tamsel.Core.Tests;

namespace Tamsel.Platform.Tests;

public class QualityTests : GameTest
{
    /// <summary>
    /// PlatformManager.instance comes from this start, so the tests call it before they choose a
    /// level.
    /// </summary>
    private static GameCore StartWithSettings() => Roots.Start(core =>
    {
        core.globalSettingsManager = Roots.Template<GlobalSettingsManager>();
        core.platformManager = Roots.Template<PlatformManager>();
    });

    [Theory]
    [InlineData(1600, 2560, DeviceQualityLevel.High, 1080, 1728)]
    [InlineData(2560, 1600, DeviceQualityLevel.Highest, 1728, 1080)]
    [InlineData(1080, 1920, DeviceQualityLevel.Lowest, 720, 1280)]
    [InlineData(2048, 2048, DeviceQualityLevel.Medium, 1080, 1080)]
    [InlineData(1080, 2400, DeviceQualityLevel.Low, 720, 1600)] // small screens keep their resolution
    public void A_tier_limits_the_picture_by_the_device_s_own_size(int width, int height, DeviceQualityLevel tier, int newWidth, int newHeight)
    {
        // Set before the start, so that it counts as the device's own size.
        Screen.SetSize(width, height, fullScreen: false);
        StartWithSettings();
        // Lowest shrinks the picture first. The next level must still be measured by the device:
        // 1600 x 2560 at High gives 1080 and 2560 * 1080 / 1600 = 1728, whatever the picture was
        // in between.
        PlatformManager.instance!.SetDeviceQuality(DeviceQualityLevel.Lowest);
        PlatformManager.instance.SetDeviceQuality(tier);
        Assert.Equal((newWidth, newHeight), (Screen.PixelWidth, Screen.PixelHeight));
    }

    [Fact]
    public void A_new_device_begins_low_and_a_change_of_tier_is_told()
    {
        StartWithSettings();
        var changes = new List<DeviceQualityLevel>();
        // Added after the start, so the level that a new device begins with isn't in the list.
        CoreMessageManager.AddListener<DeviceQualityChangedMessage>(CoreEventID.OnDeviceQualityChanged, message => changes.Add(message.QualityLevel));
        var platform = PlatformManager.instance!;
        // The rate times the syncs is 60 here, as it is at High with 60 and 1.
        Assert.Equal((DeviceQualityLevel.Low, 30, 2), (CorePlatformManager.DeviceQuality, FramePace.TargetRate, FramePace.VerticalSyncs));
        var wanted = new DynamicAssetQualityLevel();
        Assert.Equal(AssetQualityLevel.Low, wanted.QualityLevel);
        // The device is still at Low, so only the forced choice can give Medium.
        wanted.Set(AssetQualityLevel.Medium, inForced: true);
        Assert.Equal(AssetQualityLevel.Medium, wanted.QualityLevel);

        platform.SetDeviceQuality(DeviceQualityLevel.High);
        // The same level again is no change and must not send a second message.
        platform.SetDeviceQuality(DeviceQualityLevel.High);
        Assert.Equal([DeviceQualityLevel.High], changes);
        Assert.Equal((60, 1, "High"), (FramePace.TargetRate, FramePace.VerticalSyncs, DrawQuality.Levels[DrawQuality.Level]));
        platform.SetDeviceQuality(DeviceQualityLevel.Unsupported);
        Assert.Equal((DeviceQualityLevel.Unsupported, 30),
            (CorePlatformManager.DeviceQuality, platform.CurrentDeviceQualitySettings.TargetFrameRate));
    }

    [Fact]
    public void A_game_keeps_its_shadows_and_the_world_has_those_of_the_latest_choice_after_it()
    {
        StartWithSettings();
        PlatformManager.instance!.SetDeviceQuality(DeviceQualityLevel.High);
        float high = DrawQuality.ShadowDistance;
        var game = new SceneObject("Game");
        game.Add<MiniGames.QualitySettingsOverride>();
        Frames();
        Assert.Equal(20, DrawQuality.ShadowDistance);
        // Chosen while the game still holds the distance at 20. It must take effect only after the
        // game has gone.
        PlatformManager.instance.SetDeviceQuality(DeviceQualityLevel.Lowest);
        Frames();
        Assert.Equal(20, DrawQuality.ShadowDistance);
        game.Destroy();
        Frames();
        // From 21 on, the 20 of the game is ruled out, and up to high - 1 the older choice is.
        Assert.InRange(DrawQuality.ShadowDistance, 21, high - 1);
    }
}
