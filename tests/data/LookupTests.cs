namespace Tamsel.Data.Tests;

public class LookupTests : ChartTest
{
    [Fact]
    public void Texts_and_global_values_come_from_the_charts()
    {
        StartCharts();
        Assert.Equal("E-mail", LocalizationChartData.GetString("3551"));
        Assert.Equal(60, GlobalChartData.GetIntWithDefID("25"));
    }
}
