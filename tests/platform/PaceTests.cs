namespace Tamsel.Platform.Tests;

public class PaceTests : GameTest
{
    [Fact]
    public void A_low_battery_halves_the_frames_until_it_is_charged()
    {
        StartGame();
        var platform = PlatformManager.instance!;
        platform.SetDeviceQuality(DeviceQualityLevel.Medium);
        foreach (var (battery, rate) in new[] { (-1f, 60), (0.31f, 60), (0.3f, 30), (0.35f, 30), (0.4f, 60) })
        {
            platform.FollowBattery(platform.CurrentDeviceQualitySettings, battery);
            Assert.Equal(rate, FramePace.TargetRate);
        }
        platform.SetDeviceQuality(DeviceQualityLevel.High);
        platform.FollowBattery(platform.CurrentDeviceQualitySettings, 0.1f);
        Assert.False(platform.IsInLowPowerMode);
    }
}
