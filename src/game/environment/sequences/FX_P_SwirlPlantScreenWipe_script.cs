/// <summary>A swirling plant that wipes over the screen when Space is released.</summary>
public class FX_P_SwirlPlantScreenWipe_script : Behaviour
{
    private const string Plays = "playAnim", Hidden = "hiddenState";

    private Animator wipeSwirlAnim = null!;
    [Runtime] public bool wipeSwirlActive = true;

    protected override void OnStart() => wipeSwirlAnim = Get<Animator>()!;

    protected override void OnUpdate()
    {
        // Takes back what Show set in an earlier frame, so the flag is a short signal and not a
        // lasting state. It has to come before the key check, or a Show from this update would be
        // undone at once.
        wipeSwirlAnim.SetBool(Plays, false);
        // wipeSwirlActive starts as true, so the children are also switched off the first time the
        // animator is in the hidden state, before any Show.
        if (wipeSwirlActive && wipeSwirlAnim.CurrentState().Tag == Hidden)
        {
            foreach (var child in SceneObject.Children)
                child.SetActive(false);
            wipeSwirlActive = false;
        }
        // Written words have spaces, too.
        if (GameKeys.TakesKeys && Keyboard.WasReleased(Key.Space))
            Show();
    }

    [Callable]
    public void Show()
    {
        foreach (var child in SceneObject.Children)
        {
            child.SetActive(true);
            if (child.Get<ParticleEffect>().OrNull() is { } effect)
            {
                effect.Rewind();
                effect.Play();
            }
        }
        wipeSwirlActive = true;
        wipeSwirlAnim.SetBool(Plays, true);
    }
}
