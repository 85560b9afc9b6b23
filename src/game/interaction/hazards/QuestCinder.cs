/// <summary>
/// Lets two small lightnings jump between the hands of a character, or of anything else that has parts with these names.
/// </summary>
public class QuestCinder : ManagedBehaviour
{
    [Authored] private Electric _electricLeftTemplate;
    [Authored] private Electric _electricRightTemplate;

    /// <summary>The names of the hands, or parts of these names.</summary>
    public string attachPointLeft = "L_Hand_FX_Attach", attachPointRight = "R_Hand_FX_Attach";

    /// <summary>The seconds until the first lightning, and from there to the second one.</summary>
    public float electricHandsStartDelay = 0.25f, electricHandsBetweenDelay = 0.75f;

    private Electric? _electricLeft, _electricRight;
    private int _run;

    protected override void MStart()
    {
        base.MStart();
        StartRoutine(SetUp());
    }

    private IEnumerator SetUp()
    {
        if (GetInChildren<ActorNPCSpawner>(inactive: true).OrNull() is { } spawner)
        {
            while (spawner.Exists() && !spawner.ActorBase.Exists())
                yield return null;
        }
        if (Find(attachPointLeft).OrNull() is not { } left || Find(attachPointRight).OrNull() is not { } right)
        {
            Dbg.LogWarning($"{Path} has no hands called \"{attachPointLeft}\" and \"{attachPointRight}\", so nothing jumps between them.", this);
            yield break;
        }
        _electricLeft = Add(_electricLeftTemplate, left, right);
        _electricRight = Add(_electricRightTemplate, right, left);
    }

    private Transform? Find(string name) =>
        GetAllInChildren<Transform>(inactive: true).FirstOrDefault(part => part.Name.Contains(name, StringComparison.OrdinalIgnoreCase));

    private Electric Add(Electric template, Transform from, Transform to)
    {
        var made = template.SceneObject.Copy(SceneObject, active: false).Get<Electric>()!;
        (made.transformPointA, made.transformPointB) = (from, to);
        return made;
    }

    /// <summary>Lets the lightnings begin one after the other, or ends both at once.</summary>
    public IEnumerator PlayElectricHandFX(bool inPlay)
    {
        int run = ++_run;
        if (!inPlay)
        {
            Show(_electricLeft, false);
            Show(_electricRight, false);
            yield break;
        }
        yield return Wait.Seconds(electricHandsStartDelay);
        if (run == _run)
            Show(_electricLeft, true);
        yield return Wait.Seconds(electricHandsBetweenDelay);
        if (run == _run)
            Show(_electricRight, true);
    }

    private static void Show(Electric? electric, bool isOn) => electric.OrNull()?.SceneObject.SetActive(isOn);
}

/// <summary>Lets a cinder spit, or stops it.</summary>
public sealed class PlayCinderStatuePuzzleFX : ActionTask
{
    public GraphValue<QuestCinder> questCinder = new();
    public GraphValue<bool> start = false;

    public override string Info => questCinder.Value.OrNull() is { } cinder
        ? $"{(start.Value ? "Plays" : "Stops")} cinder handAttack fx: {cinder.Name}"
        : "Error - PlayCinderStatuePuzzleFX missing QuestCinder reference";

    protected override void OnExecute()
    {
        if (questCinder.Value.OrNull() is { } cinder)
            cinder.StartRoutine(cinder.PlayElectricHandFX(start.Value));
        EndAction();
    }
}
