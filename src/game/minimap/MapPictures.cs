/// <summary>The pictures of a level's floors in a map window. Only the floor of the player is visible.</summary>
public sealed class MapPictures
{
    private readonly List<SceneObject> _pictures = [];

    /// <summary>Creates the pictures of the current map and destroys the old ones.</summary>
    public void Spawn(Rect parent)
    {
        foreach (var picture in _pictures)
            picture.Destroy();
        _pictures.Clear();
        foreach (var floor in MinimapManager.instance.OrFail().minimapMap.OrNull()?.mapImageInfos ?? [])
        {
            var picture = new SceneObject(floor.mapImage.Name, parent.SceneObject, rect: true);
            picture.Add<KxImage>(image =>
            {
                (image.Sprite, image.KeepAspect, image.TakesPointer) = (floor.mapImage, true, false);
                image.UseSpriteSize();
            });
            _pictures.Add(picture);
        }
        ShowFloor();
    }

    public void ShowFloor()
    {
        int floor = MinimapManager.instance.OrNull()?.PlayerMinimapLevel ?? 0;
        for (int i = 0; i < _pictures.Count; i++)
        {
            if (_pictures[i].ActiveSelf != (i == floor))
                _pictures[i].SetActive(i == floor);
        }
    }
}
