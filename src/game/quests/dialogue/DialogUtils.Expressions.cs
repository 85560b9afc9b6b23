using System.Globalization;
using Kx.Waiters;

// Lines can hold marks such as ##wave## or ##wave,2.5##. They are not shown: the speaker waves, if wanted after some seconds.
public static partial class DialogUtils
{
    private const string Mark = "##";
    private const string NotAnId = "-1";
    private const int ShortestMarked = 5;

    /// <summary>Takes the marks out of a line. If there is a scene object or a speaker, the expressions play there.</summary>
    public static string ParseDialog(string text, SceneObject? sceneObject, SceneObject? actor)
    {
        if (text.Length < ShortestMarked || text.Split(Mark, StringSplitOptions.RemoveEmptyEntries) is not { Length: > 1 } pieces)
            return text;
        int count = 0;
        foreach (string piece in pieces)
        {
            GetExpressionAndTime(piece, out string expression, out float time);
            string defId = GetExpressionDef(expression);
            if (defId is "" or NotAnId)
                continue;
            text = text.Replace(Mark + piece + Mark, "");
            if (!sceneObject.Exists() && !actor.Exists())
                continue;
            // Without a time of their own, the expressions of a line follow each other by a second.
            PlayDialogEvent(defId, time <= -1 ? count : time, sceneObject, actor);
            count++;
        }
        return text;
    }

    /// <param name="body">The text between the marks, such as "wave,2.5".</param>
    /// <param name="expression">The name of the expression.</param>
    /// <param name="time">The time in seconds, or -1 if the text has none.</param>
    public static void GetExpressionAndTime(string body, out string expression, out float time)
    {
        (expression, time) = (body, -1);
        if (body.Split(',') is not [var name, var seconds])
            return;
        expression = name;
        time = float.TryParse(seconds, NumberStyles.Float, CultureInfo.InvariantCulture, out float read) && float.IsFinite(read) ? read : 0;
    }

    /// <summary>The id of the definition with an expression of this name. Empty if there is none.</summary>
    public static string GetExpressionDef(string expression) => DialogChartData.AllDefs.Find(def =>
        string.Equals(def.GetComponent<ExpressionDefComponent>()?.expressionName, expression, StringComparison.OrdinalIgnoreCase))?.defID ?? "";

    /// <summary>After some seconds, plays an expression: its sound on the scene object, its movement on the speaker.</summary>
    public static void PlayDialogEvent(string dialogDefId, float time, SceneObject? sceneObject, SceneObject? actor) =>
        WaitController.DoAfterWait(time, () =>
        {
            if (DialogChartData.GetDefWithDefID(dialogDefId) is not { } def)
                return;
            if (sceneObject.Exists() && def.GetComponent<AudioDefComponent>()?.bundle.bundlePath is { Length: > 0 } sound)
                sceneObject.LoadBundledAsset<AudioScriptableObject>(sound, loaded => loaded.audioInfo.Play(sceneObject));
            if (actor.Exists())
                Move(actor, def);
        });

    private static void Move(SceneObject actor, BaseDef def)
    {
        if (def.GetComponent<AnimationTriggerDefComponent>()?.animationTriggerName is { Length: > 0 } trigger
            && (actor.Parent.OrNull() ?? actor).GetInChildren<Animator>() is { } animator && animator.HasParameter(trigger))
            animator.SetTrigger(trigger);
        if (def.GetComponent<AvatarActionDefComponent>() is { actorActionType: not 0 } action)
            actor.GetInParents<ActorNPCSpawner>().OrNull()?.GetInChildren<ActorBase>().OrNull()?.SetAction(action.actorActionType);
    }
}
