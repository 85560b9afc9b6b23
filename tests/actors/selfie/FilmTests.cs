/*
 * Gives screen sizes to VideoRecorderManager.GetVideoResolution and compares the films' sizes:
 * 2048 by 1536 has to give 1920 by 1440, while 800 by 450 gets 854 by 480.
 */
namespace Tamsel.Actors.Tests;

public class FilmTests
{
    [Theory]
    [InlineData(2560, 1440, 1920, 1080)]
    [InlineData(1024, 600, 854, 480)]
    [InlineData(800, 450, 854, 480)] // larger than the screen
    [InlineData(2048, 1536, 1920, 1440)]
    [InlineData(800, 600, 640, 480)]
    [InlineData(1280, 1024, 1280, 1024)]
    public void Films_have_the_largest_usual_size_that_fits_the_screen(int screenWidth, int screenHeight, int width, int height) =>
        Assert.Equal((width, height), VideoRecorderManager.GetVideoResolution(screenWidth, screenHeight));
}
