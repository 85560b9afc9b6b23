/// <summary>A mole of <see cref="WhackAMole"/>.</summary>
public class WhackAMoleHoleContentsController : BehaviourBase, IPointerDown
{
    [Authored] private Picture _image;
    [Authored] private Sprite _normalSprite;
    [Authored] private Sprite _rareSprite;
    [Authored] private Sprite _hitSprite;

    private WhackAMoleHoleController _parentController = null!;

    /// <summary>
    /// Must run before the first tap, because ClickHandler uses _parentController, which is null
    /// until then.
    /// </summary>
    public void SetUp(WhackAMoleHoleController hole)
    {
        _parentController = hole;
        MakeNormal();
    }

    public void MakeNormal() => _image.Sprite = _normalSprite;
    public void MakeRare() => _image.Sprite = _rareSprite;
    /// <summary>
    /// The hit picture stays until the hole's MoveContents has brought the mole down and calls
    /// MakeNormal.
    /// </summary>
    public void MakeHit() => _image.Sprite = _hitSprite;

    /// <summary>
    /// Reacts to the press itself; the hole decides whether it counts, and its _isHit ignores
    /// repeated taps on the same mole.
    /// </summary>
    public void OnPointerDown(PointerEvent pointer) => ClickHandler();

    [Callable]
    public void ClickHandler() => _parentController.ContentsClicked();
}
