/// <summary>A tile with a phase of the moon. Tiles that the player can't know yet have none.</summary>
public class MoonPhasesTile : ParlorPiece, IPointerEnter, IPointerExit, IPointerClick
{
    private const float PlayerTilt = -32, DealerTilt = -62;

    /// <summary>A light around the tile that is under the pointer.</summary>
    [Authored] private SceneObject _tileHighlightFX;

    /// <summary>How far the tile brings a token.</summary>
    [Authored] private KxTextLabel _value;

    /// <summary>The pictures of the eight phases.</summary>
    [Authored] private SceneObject[] _tileFaces = [];

    private MoonPhasesGame _game = null!;

    /// <summary>The player can choose the tile.</summary>
    public bool CanSelect { get; private set; }

    public int tileValue { get; private set; }

    public void InitTile(MoonPhasesGame game, int tile)
    {
        _game = game;
        _tileHighlightFX.SetActive(false);
        // It grows on its way out of the bag.
        Transform.LocalScale = Vector3.Zero;
        SetTileFace(tile);
    }

    /// <param name="tile">The tile's place in the set, or -1.</param>
    private void SetTileFace(int tile)
    {
        tileValue = tile < 0 ? -1 : MoonPhasesRules.ValueOf(tile);
        _value.Text = tile < 0 ? "" : $"{tileValue}";
        for (int i = 0; i < _tileFaces.Length; i++)
            _tileFaces[i].SetActive(i == tileValue);
    }

    /// <summary>Brings the tile to a hand. Already on the way, the player can choose it.</summary>
    public void Deal(Transform place, bool isPlayers, float delay, float seconds)
    {
        var turned = isPlayers ? Rotations.FromAngles(PlayerTilt, 0, 0) : Rotations.FromAngles(DealerTilt, 0, 180);
        Move(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(delay);
            CanSelect = isPlayers;
            Transform.TweenScale(1, seconds);
            yield return Glide(place.Position, turned, seconds);
            if (isPlayers)
                MoonPhasesAudio.PlayTilePlaced();
        }
    }

    /// <summary>Lays the tile on the table.</summary>
    public Routine Play(Transform place, bool faceUp, float seconds, float delay = 0)
    {
        Release();
        return Move(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(delay);
            Transform.TweenScale(1, seconds);
            yield return Glide(place.Position, Rotations.FromAngles(0, 0, faceUp ? 0 : 180), seconds);
            if (faceUp)
                MoonPhasesAudio.PlayTilePlaced();
        }
    }

    /// <summary>Goes back into the bag.</summary>
    public void Return(Transform bag, float seconds)
    {
        Release();
        Transform.TweenScale(0, seconds);
        Move(Steps());

        IEnumerator Steps()
        {
            yield return Glide(bag.Position, Rotations.FromAngles(0, 0, 180), seconds);
            SceneObject.SetActive(false);
        }
    }

    public IEnumerator DealerFlip(int tile, float riseHeight, float seconds)
    {
        SetTileFace(tile);
        return TurnOver(riseHeight, seconds);
    }

    private void Release()
    {
        CanSelect = false;
        _tileHighlightFX.SetActive(false);
    }

    public void OnPointerEnter(PointerEvent pointer) => _tileHighlightFX.SetActive(CanSelect);
    public void OnPointerExit(PointerEvent pointer) => _tileHighlightFX.SetActive(false);

    public void OnPointerClick(PointerEvent pointer)
    {
        if (CanSelect)
            _game.DropTile(this);
    }
}
