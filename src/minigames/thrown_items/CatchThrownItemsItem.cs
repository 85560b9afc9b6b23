/// <summary>A thing that is thrown in <see cref="CatchThrownItems"/>. It flies along an arc, and its shadow straight along the ground.</summary>
public class CatchThrownItemsItem : BehaviourBase
{
    /// <summary>
    /// The thing moves itself from state to state by its clock or by a catch, except into LAUNCH,
    /// which the thrower sets from outside.
    /// </summary>
    public enum EState { SCALING = 0, THROW = 1, LAUNCH = 2, INAIR = 3, LANDED = 4, CAUGHT = 5, INBASKET = 6 }

    private const float ShadowScaleAtTop = 0.5f;

    /// <summary>What the thing flies through. Its origin is that of the places where things land.</summary>
    [Authored] private SceneObject _air;

    private readonly List<Vector3> _pointList = [];
    private CatchThrownItems _game = null!;
    private SceneObject _shadow = null!;
    private Transform _slot = null!;
    private Vector3 _launchPoint, _caughtPos;
    private float _currentTime;
    /// <summary>
    /// The corner of the arc that the thing is flying to. It starts at 1 because Fly also reads the
    /// corner before it.
    /// </summary>
    private int _itemPosIndex = 1;

    public EState state { get; set; }
    public int archDir { get; set; }
    public bool isRare { get; private set; }

    /// <summary>Where the thing comes down.</summary>
    public Vector3 LandPoint { get; private set; }

    public void Init(CatchThrownItems game, bool isRare)
    {
        (_game, this.isRare, Transform.LocalScale) = (game, isRare, Vector3.Zero);
        SceneObject.SetActive(true);
    }

    /// <summary>One step. The game calls it while it is played.</summary>
    public void ItemUpdate()
    {
        // In THROW the thing hangs in the hand until the thrower launches it, so its clock stands
        // still.
        if (state is EState.THROW or EState.INBASKET)
            return;
        _currentTime += GameSteps.Seconds;
        switch (state)
        {
            case EState.SCALING:
                Transform.LocalScale = new Vector3(Maths.Clamp01(_currentTime / _game.throwTimeSpawnItem));
                if (_currentTime > _game.throwTimeSpawnItem)
                    Enter(EState.THROW);
                break;
            case EState.LAUNCH:
                Launch();
                break;
            case EState.INAIR:
                Fly();
                break;
            case EState.LANDED:
                var scale = new Vector3(1 - Maths.Clamp01(_currentTime / _game.throwTimeSpawnItem));
                (Transform.LocalScale, _shadow.Transform.LocalScale) = (scale, scale);
                if (_currentTime <= _game.throwTimeSpawnItem)
                    break;
                // The game walks its list from the end, so a thing may take itself out during its
                // own step. The round can't end before the list is empty.
                _game.allItems.Remove(this);
                _shadow.Destroy();
                SceneObject.Destroy();
                break;
            case EState.CAUGHT:
                // The way into the basket takes half the catch time, 0.1 s of 0.2. The slot's
                // position is read again in each step, so the thing follows a basket that still
                // moves.
                float way = Maths.Clamp01(_currentTime / (_game.itemCatchTime / 2));
                Transform.Position = Vector3.Lerp(_caughtPos, _slot.Position, way);
                if (way < 1)
                    break;
                SceneObject.SetParent(_slot.SceneObject);
                _game.allItems.Remove(this);
                state = EState.INBASKET;
                break;
        }
    }

    private void Enter(EState next) => (state, _currentTime) = (next, 0);

    private void Launch()
    {
        // Must come before LocalPosition is read, so that the launch point has the same origin as
        // the landing places.
        SceneObject.SetParent(_air);
        _shadow = _game.MakeShadow();
        (_launchPoint, LandPoint) = (Transform.LocalPosition, _game.TakeLandLocation());
        _shadow.Transform.LocalPosition = _launchPoint;
        var way = _launchPoint - LandPoint;
        float length = way.Length();
        // A throw of 275 lies halfway between 50 and 500, which gives 175, halfway between 100 and
        // 250.
        float height = float.Lerp(_game.itemArchHeightMin, _game.itemArchHeightMax,
            Maths.Clamp01((length - _game.itemArchDistMin) / (_game.itemArchDistMax - _game.itemArchDistMin)));
        // The offset is at right angles to the throw. The curve is drawn towards this point but
        // doesn't touch it: with a height of 175, its middle lies 87.5 from the straight line.
        // MathF.Max avoids a division by zero if both places are the same.
        var top = (_launchPoint + LandPoint) / 2 + new Vector3(way.Y, -way.X, 0) / MathF.Max(length, 0.001f) * height * archDir;
        for (int i = 0; i <= _game.itemArchSegments; i++)
        {
            float at = (float)i / _game.itemArchSegments;
            _pointList.Add(Vector3.Lerp(Vector3.Lerp(_launchPoint, top, at), Vector3.Lerp(top, LandPoint, at), at));
        }
        Enter(EState.INAIR);
    }

    private void Fly()
    {
        float way = Maths.Clamp01(_currentTime / _game.itemInAirTime), segment = _game.itemInAirTime / _game.itemArchSegments;
        _shadow.Transform.LocalPosition = Vector3.Lerp(_launchPoint, LandPoint, way);
        // Full size at both ends and half in the middle. A quarter of the way along it is 0.75.
        _shadow.Transform.LocalScale = new Vector3(float.Lerp(ShadowScaleAtTop, 1, MathF.Abs(way * 2 - 1)));
        Transform.LocalPosition = Vector3.Lerp(_pointList[_itemPosIndex - 1], _pointList[_itemPosIndex],
            Maths.Clamp01((_currentTime - segment * (_itemPosIndex - 1)) / segment));
        if (_currentTime >= segment * _itemPosIndex && _itemPosIndex < _pointList.Count - 1)
            _itemPosIndex++;
        // Checked before the catch, so a thing past its air time is missed even above the basket.
        // With the default times it can be caught after 0.8 s and up to 1 s.
        if (_currentTime > _game.itemInAirTime)
        {
            _game.ItemMissed();
            Enter(EState.LANDED);
        }
        else if (_currentTime > _game.itemInAirTime - _game.itemCatchTime && _game.Catches(Transform.Position))
        {
            (_caughtPos, _slot) = (Transform.Position, _game.DragTarget.GetCaughtPos());
            _shadow.Destroy();
            // Scored at once, but the thing stays in allItems until it is in the basket, so the
            // round waits for it.
            _game.ItemCaught(isRare);
            Enter(EState.CAUGHT);
        }
    }
}
