/// <summary>The loading screen.</summary>
public partial class UI_ProgressScreen : BehaviourBase
{
    public enum UI_ProgressState { Spinner = 0, ProgressBar = 1 }

    public static UI_ProgressScreen? instance { get; protected set; }

    public bool IsVisible { get; protected set; }
    public UI_ProgressState State { get; set; }

    /// <param name="percent">0 and less, 100 and more show the spinner instead.</param>
    public void SetProgressBar(float percent) { }

    public void SetProgressLabelWithIndex(int index, string text) { }
}
