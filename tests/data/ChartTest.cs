/*
 * Starts a scene object whose GameCore gets three managers from asset templates, then waits until
 * the core reports that it has loaded. Derived tests call StartCharts first, because Charts and
 * the chart classes rely on those managers.
 */
namespace Tamsel.Data.Tests;

/// <summary>Base of tests that need the game's definitions, but nothing else of the game.</summary>
public abstract class ChartTest : GameTest
{
    protected static CoreChartDataManager Charts => CoreChartDataManager.coreInstance!;

    protected void StartCharts()
    {
        new SceneObject("Core").Add<GameCore>(core =>
        {
            core.messageManager = Template<MessageManager>("core/MessageManager");
            core.globalSettingsManager = Template<GlobalSettingsManager>("core/GlobalSettingsManager");
            core.chartDataManager = Template<ChartDataManager>("data/ChartDataManager");
        });
        Until(() => Core.Loaded);
    }

    private static T Template<T>(string path) where T : Component => Assets.Load<SceneObject>(path)!.Get<T>()!;
}
