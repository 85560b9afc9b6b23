/// <summary>A ball of soup on its way through the tubes of <see cref="PotionMixingController"/>.</summary>
public class PotionMixingBall : BehaviourBase
{
    [Authored] private Picture _image;

    /// <summary>The height of the tiles, and how long a ball needs for each.</summary>
    public float tileHeight = 130, secondsPerTile = 0.55f;

    private PotionMixingController _game = null!;
    private float _way;

    public PotionMixingController.Track Track { get; private set; } = null!;
    public int ColorIndex { get; private set; }

    internal void Begin(PotionMixingController game, PotionMixingController.Track track, PotionMixingBottleController bottle)
    {
        (_game, Track, ColorIndex, _image.Color, _way) = (game, track, bottle.ColorIndex, bottle.Color, 0);
        SceneObject.SetActive(true);
        Show();
    }

    /// <summary>Moves the ball on through the tubes. Called 60 times a second.</summary>
    /// <returns>True when the ball has come to the end.</returns>
    internal bool Fall()
    {
        _way += GameSteps.Seconds / secondsPerTile;
        if (_way >= _game.Tiles.Length)
            return true;
        Show();
        return false;
    }

    /// <summary>Tubes leave each tile as steeply as they enter it, so their bends are cubic curves.</summary>
    private void Show()
    {
        int tile = (int)_way;
        float t = _way - tile, across = t * t * (3 - 2 * t), down = 1.5f * t * (1 - t) + t * t * t;
        float from = _game.BottomBottles[Track.TubeIndices[tile]].Column, to = _game.BottomBottles[Track.TubeIndices[tile + 1]].Column;
        float top = _game.Tiles[tile].Transform.LocalPosition.Y + tileHeight / 2;
        Transform.LocalPosition = new Vector3(float.Lerp(from, to, across), top - down * tileHeight, 0);
    }
}
