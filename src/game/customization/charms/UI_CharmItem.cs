/// <summary>A place for a charm. A click shows what the charm does.</summary>
public class UI_CharmItem : BehaviourBase
{
    [Authored] private TamselButton? _button;
    [Authored] private KxImage _slotIconImage;
    [Authored] private KxImage _gemIconImage;
    [Authored] private KxImage _starIconImage;

    public TamselButton Button
    {
        get
        {
            if (!_button.Exists())
                Reset();
            return _button!;
        }
    }

    /// <summary>Whether there is a charm.</summary>
    public bool IsEquipped { get; private set; }
    public bool IsSpecial { get; private set; }

    /// <summary>Uses the button on the same object.</summary>
    public void Reset() => _button = Get<TamselButton>();

    public void Setup(UI_CharmList list, bool inIsSpecial, bool inIsEquipped)
    {
        (IsSpecial, IsEquipped) = (inIsSpecial, inIsEquipped);
        Button.onClick.RemoveAll();
        Button.onClick.Add(() => list.CharmClicked(this));
        _gemIconImage.Sprite = !inIsEquipped ? null : inIsSpecial ? list.charmIconSpecial : list.charmIconNormal;
        _gemIconImage.Enabled = inIsEquipped;
        _slotIconImage.Sprite = list.charmSlotSprites[Rng.Range(0, list.charmSlotSprites.Count)];
        _starIconImage.SceneObject.SetActive(inIsSpecial);
    }
}
