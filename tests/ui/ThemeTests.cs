/*
 * Checks that an image theme can be found by its name or its id. A picture is registered as a
 * theme, an applier copies the look to another image, and after an update the applier follows only
 * when ReportChangedTheme is called and its reference still fits.
 */
namespace Tamsel.Ui.Tests;

public class ThemeTests : UiTest
{
    [Fact]
    public void Elements_follow_the_theme_by_id_or_name()
    {
        StartGame();
        var themer = UI_Themer.instance!;
        var picture = new SceneObject("Picture", rect: true).Add<KxImage>();
        picture.Color = Color.Black;
        Assert.True(themer.AddImageThemeDataFromSrc("Night sky", picture));
        // A name can be registered only once: the second attempt returns false and reports the
        // error expected below.
        Assert.False(themer.AddImageThemeDataFromSrc("Night sky", picture));
        ExpectError("Themer image manifest already includes the name Night sky");
        // The newest theme is the last option, and its first part is the id, which survives the
        // renaming below.
        string id = themer.GetImageDataOptions()[^1].first;

        var other = new SceneObject("Other", rect: true).Add<KxImage>();
        other.SceneObject.Add<UI_ImageThemeApplier>(applier => Name(applier, "Night sky"));
        Assert.Equal(Color.Black, other.Color);
        picture.Color = Color.White;
        Assert.True(themer.UpdateImageThemeDataFromSrc(id, "Day sky", picture));
        themer.ReportChangedTheme();
        Assert.Equal(Color.Black, other.Color); // the theme was renamed, so the old name no longer finds it
        Name(other.Get<UI_ImageThemeApplier>()!, id);
        themer.ReportChangedTheme();
        Assert.Equal(Color.White, other.Color);

        static void Name(UI_ThemeApplier applier, string dataId) => FieldJson.ReadOver(applier, $$"""{"_dataId":"{{dataId}}"}""");
    }
}
