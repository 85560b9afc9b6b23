/// <summary>Shows something for a moment when a purchase has also brought a rare thing.</summary>
public class SecretCraftEffect : BehaviourBase
{
    internal const float Seconds = 2;

    [Authored] private SceneObject _target;

    protected override void OnCreate() => _target.SetActive(false);

    protected override void OnStart() => this.Listen<BuyItemResponse>(OnItemCrafted);

    private void OnItemCrafted(BuyItemResponse response)
    {
        if (response.RareItemCount > 0)
            StartRoutine(Show());
    }

    private IEnumerator Show()
    {
        _target.SetActive(true);
        yield return Wait.Seconds(Seconds);
        _target.SetActive(false);
    }
}
