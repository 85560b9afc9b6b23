/// <summary>Shows a tile of the board: its look, its ways, and how it comes and goes.</summary>
public class Match3Tile : BehaviourBase, IGameBoardTileView
{
    /// <summary>
    /// Pictures of a film per second: at 5, each one stays for 0.2 seconds. PullShare is the part
    /// of the player's pull that the tile follows, so a pull of 0.5 shifts it by 0.3.
    /// </summary>
    private const float FilmRate = 5, FadeTime = 0.33f, LandingTime = 0.5f, PullShare = 0.6f;

    /// <summary>Tiles on their way are drawn in front of those at rest.</summary>
    private const float MovingDepth = -0.2f;

    /// <summary>The id of the tweens that colour birds.</summary>
    private const string HintColors = "OrchardHint";

    /// <summary>Red, but players still see which bird it is.</summary>
    private static readonly Color _hintColor = new(1, 0.5f, 0.45f);

    /// <summary>The middle of the tile. Effects change its size.</summary>
    [Authored] private Transform _pivot;
    /// <summary>
    /// Hints and fades tween its colour, and Shrink scales its transform. Punches, pulls and pops
    /// work on _pivot, and moves between cells on the tile's own transform. So ending one kind of
    /// tween leaves the others running.
    /// </summary>
    [Authored] private SpriteVisual _picture;

    /// <summary>Glints on an egg until it hatches.</summary>
    [Authored] private SceneObject _eggShine;

    /// <summary>The tile as the rules know it.</summary>
    [Runtime] public GameBoardTile Tile = null!;
    [Runtime] public Match3TileType tileType = null!;

    private Match3GameBoard _board = null!;
    /// <summary>
    /// The film that PlayFilm shows, read anew for each frame. Null while the tile has none, which
    /// also ends the routine.
    /// </summary>
    private List<Sprite>? _film;
    /// <summary>
    /// Where _pivot rests within the tile. Rest and LetGo bring it back here, and pulls are
    /// measured from here.
    /// </summary>
    private Vector3 _middle;

    /// <summary>The middle of the tile in the world.</summary>
    public Vector3 Center => Transform.Position + _middle;

    private Transform Picture => _picture.Transform;
    private Match3Effects Effects => _board.effects;
    private Color TypeColor => tileType.tileBaseColor;

    /// <summary>
    /// Has to come before everything else, since the other methods need the tile and the board. It
    /// reads the resting place of _pivot, so no effect may have moved the pivot yet.
    /// </summary>
    public void Setup(GameBoardTile inTile, Match3GameBoard inBoard)
    {
        (Tile, _board, _middle) = (inTile, inBoard, _pivot.LocalPosition);
        UpdateTileType();
    }

    /// <summary>
    /// Brings the picture, the film and the egg's shine in line with the state of Tile. Call it
    /// after the kind, booster or health has changed. The type is looked up again only if its
    /// number no longer matches the tile's kind.
    /// </summary>
    public void UpdateTileType()
    {
        // The things for the ground look different from each other, but each keeps its look.
        if (!tileType.Exists() || tileType.typeValueOnServer != Tile.Kind.Value)
            tileType = _board.TypeOf(Tile.Kind);
        // A booster wears the film of the bird it was made from, if that is known. A ColorBomb
        // takes the film of its own type instead.
        var wearer = Tile.BoosterUnderlyingTileType is { } kind && Tile.Booster != BoosterType.ColorBomb ? _board.TypeOf(kind) : tileType;
        // An egg hides the booster inside it, so it has no film until its health is 0.
        var film = Tile.Health > 0 ? null : wearer.FilmOf(Tile.Booster);
        // A film needs at least one picture to match here. With none, a boosted tile keeps the
        // picture it already has, while eggs and plain birds get theirs from the type.
        if (film is [var first, ..])
            _picture.Sprite = first;
        else if (!Tile.IsBoosted || Tile.Health > 0)
            _picture.Sprite = Tile.Health > 0 ? tileType.blockerEgg : tileType.sprite;
        // _film still holds the earlier film here, so this must stay above the assignment. When
        // one film replaces another, the running routine picks up the new one by itself, and a
        // second routine would only do the same work twice.
        if (film is { Count: > 1 } && _film is null)
            StartRoutine(PlayFilm());
        _film = film;
        _eggShine.SetActive(Tile.Health > 0);
    }

    private IEnumerator PlayFilm()
    {
        // Waits a frame so that UpdateTileType can store the film. If the loop were reached before
        // that, it would find null and end at once.
        yield return null;
        while (_film is { Count: > 0 } film)
        {
            // The picture follows from the shared clock and not from a counter of the tile's own,
            // so films of equal length run in step. At 2.5 seconds, 2.5 * 5 gives 12, and in a
            // film of 5 pictures 12 % 5 shows index 2.
            _picture.Sprite = film[(int)(Clock.Time * FilmRate) % film.Count];
            yield return null;
        }
    }

    private Vector3 PlaceOf(GameBoardCell cell) => _board.grid.GridPosToLocalPos(cell.X, cell.Y);

    /// <summary>
    /// Takes the tile to a local position, in place of any move still under way. The tile comes to
    /// the front at once, even while it waits for the delay.
    /// </summary>
    private void Move(Vector3 to, float duration, Ease ease, float delay, Action? onArrival = null)
    {
        Tweens.Kill(Transform);
        Transform.LocalPosition = Transform.LocalPosition with { Z = MovingDepth };
        // The whole way is flown at MovingDepth. Only the arrival sets the exact target with its
        // own depth, which puts the tile back among those at rest. The callback comes after that,
        // so it can start a new move from the right place.
        Transform.TweenLocalPosition(to with { Z = MovingDepth }, duration).Eased(ease).After(delay).OnComplete(() =>
        {
            Transform.LocalPosition = to;
            onArrival?.Invoke();
        });
    }

    /// <summary>
    /// LetGo eases the pull out of _pivot while the tile itself travels, so a swipe goes over into
    /// the move without a jump.
    /// </summary>
    public void MoveToCell(GameBoardCell inCell, float inDuration)
    {
        LetGo();
        Move(PlaceOf(inCell), inDuration, Ease.OutSine, 0);
    }

    public void DropToCell(GameBoardCell inCell, float inDuration, float delay) =>
        Move(PlaceOf(inCell), inDuration, Ease.InQuad, delay, Land);

    /// <summary>
    /// Rest comes first because a punch swings around the pose it starts from. Without it, a tile
    /// that lands in the middle of another effect would swing around a shifted or stretched pose.
    /// </summary>
    private void Land()
    {
        Match3Audio.PlayTileDropped();
        Rest();
        _pivot.PunchPosition(new Vector3(0, -0.1f, 0), LandingTime, vibrato: 7, elasticity: 0.5f);
        _pivot.PunchScale(new Vector3(0.12f, -0.16f, 0), LandingTime, vibrato: 7, elasticity: 0.5f);
    }

    /// <summary>Ends what moves the tile within its cell.</summary>
    private void Rest()
    {
        // The tweens have to end before the pose is set, or they would overwrite it in the next
        // frame.
        Tweens.Kill(_pivot);
        (_pivot.LocalPosition, _pivot.LocalScale, _pivot.LocalRotation) = (_middle, Vector3.One, Quaternion.Identity);
    }

    /// <summary>Moves the tile this far and back again. Each way takes the duration.</summary>
    public void MoveBlocked(Vector3 inDirection, float inDuration)
    {
        LetGo();
        // Home is wherever the tile stands now, so it should be in its cell when this is called. Z
        // is set to 0 in case the tile still has the depth of a move.
        var home = Transform.LocalPosition with { Z = 0 };
        Move(home + inDirection, inDuration, Ease.OutBounce, 0, () => Move(home, inDuration, Ease.OutSine, 0));
    }

    /// <summary>The player has pressed the tile.</summary>
    public void Take()
    {
        Rest();
        _pivot.TweenScale(1.14f, 0.08f).Eased(Ease.OutSine);
    }

    /// <summary>The tile gives way a little to the player's pull, before it is far enough for a move.</summary>
    public void Pull(Vector2 way) => _pivot.LocalPosition = _middle + new Vector3(way * PullShare, MovingDepth);

    /// <summary>
    /// Eases the pivot back to its place and size, where Rest would snap it there.
    /// </summary>
    public void LetGo()
    {
        Tweens.Kill(_pivot);
        _pivot.TweenLocalPosition(_middle, 0.12f).Eased(Ease.OutSine);
        _pivot.TweenScale(1, 0.12f).Eased(Ease.OutSine);
    }

    /// <summary>The bird looks around, so that the board is never quite still.</summary>
    public void Stir()
    {
        if (Tile.Health > 0)
            _pivot.PunchRotation(new Vector3(0, 0, 12), 0.5f, vibrato: 5);
        else
            _pivot.PunchPosition(new Vector3(0, 0.1f, 0), 0.45f, vibrato: 4, elasticity: 0);
    }

    /// <summary>
    /// The nudge goes down if isUpright is set and to the left otherwise, while the picture blinks
    /// towards _hintColor.
    /// </summary>
    public void ShowHint(bool isUpright)
    {
        Rest();
        Tweens.Kill(_picture);
        // The tween starts from the present colour, and EndHint rewinds to that start. So it must
        // be white, and not a tint or a half-done fade.
        _picture.Color = Color.White;
        // Four passes of 0.5 seconds take 2 seconds. The number is even, so the last pass ends on
        // white again.
        _picture.TweenColor(_hintColor, 0.5f).Looped(4, LoopKind.BackAndForth).WithId(HintColors);
        _pivot.PunchPosition(isUpright ? new Vector3(0, -0.2f, 0) : new Vector3(-0.2f, 0, 0), 0.5f, vibrato: 7);
    }

    /// <summary>Gives birds their own colours back when the player makes a move.</summary>
    public static void EndHint()
    {
        // Rewinding puts back the colour that each tween started from. It must come before the
        // kill, after which no tween would be left to rewind. The shared id reaches the hinted
        // birds without a list of them.
        Tweens.WithId(HintColors).Rewind();
        Tweens.Kill(HintColors);
    }

    /// <summary>
    /// Compares the health before the change with that of Tile now. From 2 to 1 the egg only rocks,
    /// from 1 to 0 it hatches, and from 0 to 1 the bird turns into an egg. From 0 to 0 only the
    /// look is updated.
    /// </summary>
    public void OnHealthChanged(int before)
    {
        bool wasEgg = before > 0, isEgg = Tile.Health > 0;
        UpdateTileType();
        if (wasEgg == isEgg)
        {
            if (isEgg)
                Stir();
            return;
        }
        FadeIn(Ease.InQuad);
        Rest();
        if (isEgg)
        {
            _pivot.LocalScale = new Vector3(1.25f);
            _pivot.TweenScale(1, 0.5f).Eased(Ease.InBounce);
            Match3Audio.PlayEggSpawn();
            return;
        }
        _pivot.LocalScale = new Vector3(0.5f);
        _pivot.TweenScale(1, 0.5f).Eased(Ease.OutBack);
        Effects.Hatch(Center, TypeColor);
        Match3Audio.PlayEggCracked();
    }

    /// <summary>
    /// Ends a hint that still colours the picture, then starts from clear white so that no tint is
    /// left. Callers set the new picture first, so that it is the one to appear.
    /// </summary>
    private void FadeIn(Ease ease)
    {
        Tweens.Kill(_picture);
        _picture.Color = Color.White.WithAlpha(0);
        _picture.TweenAlpha(1, FadeTime).Eased(ease);
    }

    /// <summary>
    /// The peacock's strike shows on any tile it hits, but only a plain bird disappears here.
    /// </summary>
    public void OnTileMatched(bool clearedByPeacock)
    {
        if (clearedByPeacock)
        {
            Effects.StrikeFromPeacock(Center, TypeColor);
            Match3Audio.PlayClearedByPeacock();
        }
        // Eggs and boosters outlive a match: OnHealthChanged shows what happens to an egg, and
        // RemoveBoosterTile takes a booster away.
        if (Tile.Health > 0 || Tile.IsBoosted)
            return;
        Shrink();
        SceneObject.Destroy(IGameBoardTileView.ShrinkTime);
        if (!clearedByPeacock)
            PlayStandardRemovalFx();
    }

    /// <summary>The tile swells for a moment before it is gone.</summary>
    private void Shrink()
    {
        // This ends tweens of the picture's transform. Those that colour the picture belong to
        // _picture and run on.
        Tweens.Kill(Picture);
        Picture.TweenScale(0, IGameBoardTileView.ShrinkTime).Eased(Ease.InBack, overshoot: 2.6f);
    }

    private void PlayStandardRemovalFx()
    {
        // The copy hangs on the grid and not on the tile, so it neither shrinks nor disappears
        // with it.
        if (tileType.standardRemovalFxPrefab.OrNull() is { } own)
            own.Copy(_board.grid.SceneObject).Transform.Position = Center;
        else
            Effects.Feathers(Center, TypeColor);
        Match3Audio.PlayStandardBirdRemoval();
    }

    /// <summary>
    /// Hides the booster as it goes off, but leaves the object for RemoveBoosterTile to destroy.
    /// Colour bombs stay in sight until then.
    /// </summary>
    public void ActivateBoosterTile()
    {
        if (Tile.Booster.IsAnyColorBomb())
            return;
        Shrink();
        PlayStandardRemovalFx();
    }

    public void RemoveBoosterTile()
    {
        // The other boosters have already shrunk in ActivateBoosterTile.
        if (Tile.Booster.IsAnyColorBomb())
            Shrink();
        SceneObject.Destroy(IGameBoardTileView.ShrinkTime);
    }

    /// <summary>
    /// Leaves _pivot at size 0. PlayBoosterSpawnInFx grows it again with the new look.
    /// </summary>
    public void DoBoosterUpgradeInPlace()
    {
        Tweens.Kill(_pivot);
        _pivot.TweenScale(0, IGameBoardTileView.UpgradeTime).Eased(Ease.OutSine);
    }

    public void PlayBoosterSpawnInFx()
    {
        UpdateTileType();
        Rest();
        _pivot.LocalScale = Vector3.Zero;
        _pivot.TweenScale(1, 0.5f).Eased(Ease.OutBack, overshoot: 2.4f);
        Effects.NewBooster(Center, TypeColor);
        Match3Audio.PlayBoosterAdded();
    }

    public void PlayBoosterActivatedFx() => Effects.Flash(Center, Color.White, 3);

    /// <summary>
    /// The cell is given by x and y and need not be the tile's own. Colours and pictures still come
    /// from this tile.
    /// </summary>
    public void PlayBoosterFx(BoosterType inType, int x, int y)
    {
        var place = _board.grid.GridPosToWorldPos(x, y) + _middle;
        // A flyer's effect is centred on its whole row or column. With the cell at (2, 5) and the
        // grid's centre at (0, 3), a horizontal one is placed at (0, 5) and a vertical one at (2,
        // 3).
        var middle = _board.grid.GetCenterPosition();
        if (inType == BoosterType.FlyerHorizontal)
            Effects.Fly(place with { X = middle.X }, Vector3.UnitX, TypeColor, tileType.sprite);
        else if (inType == BoosterType.FlyerVertical)
            Effects.Fly(place with { Y = middle.Y }, Vector3.UnitY, TypeColor, tileType.sprite);
        else if (inType.IsTwinTrouble())
            Effects.Explode(place, TypeColor, isLarge: inType is BoosterType.Combo_DoubleTwinTrouble or BoosterType.DelayedDoubleTwinTrouble);
        else if (inType.IsAnyColorBomb())
            Effects.Fan(place);
        Match3Audio.PlayBoosterActivated(inType);
    }

    public void ChangeToSpecialOrderTileType()
    {
        UpdateTileType();
        Match3Audio.PlaySpecialItemSpawn();
        FadeIn(Ease.InSine);
        Rest();
        _pivot.LocalScale = new Vector3(1.33f);
        // InBack first swells a little beyond 1.33 and then drops to the normal size.
        _pivot.TweenScale(1, 0.5f).Eased(Ease.InBack);
        Effects.Shine(Center);
    }
}
