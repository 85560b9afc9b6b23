// Lowers the body in water until it wades or swims. The creature itself always stands on the surface.
public partial class ActorBase
{
    private const float NoHeight = -1_000_000;

    [Authored] protected float _moverMaxSwimDepth = 100;

    private readonly CastHit[] _waterHits = new CastHit[20];
    private bool _moverWaterSwimming, _moverWaterLastSwimming;
    private float _moverWaterDepth = -1, _moverSwimLineHeight = -1;
    private Transform? _moverWaterLineNode;
    private bool _moverWaterLineNodeChecked;

    public bool MoverSwimming => _moverWaterSwimming;

    /// <summary>The line of the body that is at the surface while the creature swims.</summary>
    public Transform? MoverWaterLineNode
    {
        get
        {
            if (!_moverWaterLineNodeChecked)
                (_moverWaterLineNodeChecked, _moverWaterLineNode) = (true, transform.FindChildByName("Water_Line"));
            return _moverWaterLineNode.OrNull();
        }
    }

    private void MUpdateMoverWater()
    {
        var position = transform.Position;
        if (_moverLastPosition != position)
            _moverWaterDepth = MeasureWater(position);
        _moverWaterSwimming = _moverIsGrounded && _moverWaterDepth > 0 && _moverSwimLineHeight > 0 && _moverWaterDepth >= _moverSwimLineHeight;
        if (_moverWaterSwimming != _moverWaterLastSwimming)
        {
            _moverWaterLastSwimming = _moverWaterSwimming;
            AnimationBoolSwim(_moverWaterSwimming, false);
        }
        if (AnimationInDiving || AnimationInFalling || AnimationInJumping)
            return;
        float target = _moverWaterDepth <= 0 || !_moverIsGrounded ? 0 : _moverWaterSwimming ? -WaterLineHeight() : -_moverWaterDepth;
        FloatTowards(target);
    }

    /// <returns>The depth of the water. -1 if there is no water or no ground.</returns>
    private float MeasureWater(Vector3 position)
    {
        int count = Physics.CastAll(new Ray(position + Vector3.UnitY * 0.1f, -Vector3.UnitY), _waterHits, _moverMaxSwimDepth,
            ~GetLayer.Actor(true), TriggerRule.Ignore);
        float water = NoHeight, ground = NoHeight;
        for (int i = 0; i < count; i++)
        {
            float height = _waterHits[i].Point.Y;
            if (_waterHits[i].SceneObject.Name.Contains("water", StringComparison.OrdinalIgnoreCase))
                water = MathF.Max(water, height);
            else
                ground = MathF.Max(ground, height);
        }
        return water <= NoHeight || ground <= NoHeight ? -1 : water - ground;
    }

    /// <summary>The height of <see cref="MoverWaterLineNode"/> above the creature's feet.</summary>
    private float WaterLineHeight() => MoverWaterLineNode.Exists()
        ? MoverWaterLineNode.Position.Y - transform.Position.Y - OffsetTransform.Transform.LocalPosition.Y
        : 0;
}
