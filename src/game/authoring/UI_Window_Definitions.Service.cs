// Exchanges all definitions with the service.
public partial class UI_Window_Definitions
{
    [Callable] public void BtnClicked_Refresh() => Do(Load());

    /// <summary>Downloads all charts, even those that should not have changed.</summary>
    [Callable] public void BtnClicked_Reload() => Do(Project.RefreshChartsRoutineFast(null, ShowAll));

    /// <summary>
    /// Writes all definitions as this version of the game does. Those that look different now can be sent. Definitions to repair stay as they are.
    /// </summary>
    [Callable] public void BtnClicked_Rewrite() => Do(Rewrite());

    private IEnumerator Rewrite()
    {
        PropertyEditor.CurrentStateProgress = "Writing all definitions anew";
        yield return Project.RebuildAllDataJSONsRoutine();
        PropertyEditor.CurrentStateProgress = "";
        ShowAll();
    }

    /// <summary>Builds again what was delivered last, for example after the game's content was built anew.</summary>
    [Callable] public void BtnClicked_Build() => Do(Build());

    private IEnumerator Build()
    {
        yield return Project.BuildManifestRoutine();
        if (PropertyEditor.CurrentState == PropertyEditor.State.Idle)
            yield return LoadDelivered("Built");
        else
            ShowText(PropertyEditor.CurrentStateProgress);
    }

    private static IEnumerator LoadDelivered(string done)
    {
        PropertyEditor.CurrentStateProgress = "Loading the delivered definitions into this game";
        yield return CoreChartDataManager.coreInstance!.GetCurrentHashesAndDownloadDBsIfNeeded(true);
        PropertyEditor.CurrentStateProgress = done;
    }

    /// <summary>Sends all changes to the service. The game stays as it is.</summary>
    [Callable] public void BtnClicked_Send() => Do(Send(delivers: false));

    /// <summary>Sends all changes, and lets all players have them.</summary>
    [Callable] public void BtnClicked_Deliver() => Do(Send(delivers: true));

    private IEnumerator Send(bool delivers)
    {
        Keep();
        var project = PropertyEditor.CurrentProject!;
        yield return project.CommitAllChartsRoutine(_comment.Text, false);
        if (PropertyEditor.CurrentState == PropertyEditor.State.FailedCommitting)
        {
            // Somebody else may have been faster. Their changes come in, and the developer's own ones stay.
            string why = PropertyEditor.CurrentStateProgress;
            yield return project.RefreshChartsRoutine(null, ShowAll);
            PropertyEditor.CurrentStateProgress = why;
            yield break;
        }
        _comment.SetSilently("");
        if (delivers)
        {
            yield return project.PostRoutine();
            if (PropertyEditor.CurrentState != PropertyEditor.State.Idle)
            {
                ShowAll();
                // There can be many reasons, one in each line.
                ShowText(PropertyEditor.CurrentStateProgress);
                yield break;
            }
            yield return LoadDelivered("Delivered");
        }
        ShowAll();
    }
}
