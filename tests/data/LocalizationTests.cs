/*
 * Checks how texts, numbers and times follow the language set in GlobalSettingsManager, and how a
 * change of it is announced. Each test starts the charts first, then assigns a language and reads
 * the results at once, without waiting.
 */
namespace Tamsel.Data.Tests;

public class LocalizationTests : ChartTest
{
    [Fact]
    public void Labels_show_texts_once_they_are_there_and_follow_the_language()
    {
        // The label is made before the charts start, so it still shows its raw key; the later
        // asserts read the same label.
        var label = new SceneObject("Title", rect: true).Add<Label>(label => FieldJson.ReadOver(label, """{"_text":{"_text":"@3551"}}"""));
        Assert.Equal("@3551", label.Text);
        StartCharts();
        GlobalSettingsManager.instance!.language = Language.German;
        Assert.Equal("E-Mail", label.Text);
        Assert.Equal("12.500", NumberText.Write(12_500));
        Assert.Equal("1:05,3", GameTime.Write(65.3f));
        Assert.Contains(">1.200<", LocalizationChartData.Format(LocalizationDefDefines.STARSHOP_SHORT, 1200));
        GlobalSettingsManager.instance.language = Language.Spanish;
        Assert.Equal("Correo electrónico", label.Text);
        Assert.Equal("Correo electrónico", SystemLocalizationChartData.GetString("3551"));
        GlobalSettingsManager.instance.language = Language.Russian;
        // Russian reports its own abbreviation, yet the texts expected here are English.
        Assert.Equal(("ru", "E-mail"), (LocalizationChartData.GetCurrentLanguageAbbreviation(), label.Text));
        Assert.Equal("Getting ready… 40%", LocalizationChartData.Format("258", 40));
        Assert.Equal("-1", LocalizationChartData.GetString("5"));
    }

    [Fact]
    public void Another_language_is_told_once()
    {
        StartCharts();
        int told = 0;
        CoreMessageManager.AddListener<LanaguageChangedMessage>(CoreEventID.OnLanguageChanged, _ => told++);
        var settings = GlobalSettingsManager.instance!;
        // Only the first assignment changes the language; the equal second one must stay silent,
        // so told ends at 1.
        settings.language = Language.German;
        settings.language = Language.German;
        Assert.Equal((1, "de"), (told, LocalizationChartData.GetCurrentLanguageAbbreviation()));
    }
}
