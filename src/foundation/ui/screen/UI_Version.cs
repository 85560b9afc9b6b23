/*
 * Writes the version prefix, server environment, version and build number into a label that stays
 * across scenes. The first instance to start claims the static field, and a later one destroys
 * itself as long as that one exists. The text is written once, after Core.Loaded turns true,
 * because it needs the settings and the chart data.
 */
using Kx.Waiters;

/// <summary>Shows the version of the game.</summary>
public class UI_Version : BehaviourBase
{
    [Authored] private Label _text;

    private static UI_Version? _instance;

    /// <summary>The only label of this kind. Screenshots and videos hide it.</summary>
    public static UI_Version? instance => _instance.OrNull();

    protected override void OnStart()
    {
        if (_instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        _instance = this;
        SceneObject.KeepAcrossScenes();
        WaitController.DoAfter(static () => Core.Loaded, Write).SetID(this);
    }

    private void Write()
    {
        if (!this.Exists() || GlobalSettingsManager.instance.OrNull() is not { } settings)
            return;
        // A name containing "prod" in any casing is left out. Another one goes before the version
        // with a dot: "Test" and version 1.2 give "Test.1.2".
        string environment = settings.currentServerEnvironment.OrNull()?.Name ?? "";
        if (environment.Contains("prod", StringComparison.OrdinalIgnoreCase))
            environment = "";
        else if (environment.Length > 0)
            environment += ".";
        string prefix = GlobalChartData.GetStringWithDefID(GlobalDefDefines.VERSIONPREFIX);
        _text.Text = $"{prefix}\n{environment}{settings.version} ({settings.currentBuildNumber})";
    }

    protected override void OnDestroy()
    {
        // A duplicate that destroys itself gets here too and must not clear the field of the
        // instance that stays.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }
}
