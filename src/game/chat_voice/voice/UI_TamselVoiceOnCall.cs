/// <summary>Makes its object visible only while the player is in a call.</summary>
public class UI_TamselVoiceOnCall : BehaviourBase
{
    [Authored] private SceneObject _objOnCall;

    protected override void OnEnable()
    {
        if (TamselVoiceManager.instance.OrNull() is not { } voice)
            return;
        _objOnCall.SetActive(voice.onCall);
        voice.OnCallEvent += _objOnCall.SetActive;
    }

    protected override void OnDisable() => TamselVoiceManager.instance.OrNull()?.OnCallEvent -= _objOnCall.SetActive;
}
