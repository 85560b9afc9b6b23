// Draws on textures.
public static partial class CoreSharedUtils
{
    /// <summary>Draws a line into a texture's pixels. It can be seen after the texture is applied.</summary>
    [NotYetUsed("For developers who check how a picture lies on a model.")]
    public static void DrawLineOnTexture(Texture texture, Vector2 from, Vector2 to, Color color)
    {
        var (endX, endY) = ((int)to.X, (int)to.Y);
        if ((int)from.X == endX && (int)from.Y == endY)
            return;
        float step = 1 / Vector2.Distance(from, to);
        int x, y;
        float share = 0;
        do
        {
            var at = Maths.Lerp(from, to, share);
            (x, y) = ((int)at.X, (int)at.Y);
            // Lines may end exactly on the texture's upper or right edge, where there are no pixels.
            if (x >= 0 && y >= 0 && x < texture.Width && y < texture.Height)
                texture.SetPixel(x, y, color);
            share += step;
        }
        while (x != endX || y != endY);
    }

    /// <summary>Draws how the triangles of a mesh lie on its texture: white lines on black.</summary>
    [NotYetUsed("For developers who check how a picture lies on a model.")]
    public static Sprite GenerateUVSpriteFromMesh(Mesh mesh, int resolution)
    {
        var texture = new Texture(resolution, resolution);
        for (int y = 0; y < resolution; y++)
        {
            for (int x = 0; x < resolution; x++)
                texture.SetPixel(x, y, Color.Black);
        }
        var data = mesh.Data;
        for (int i = 0; i + 2 < data.Indices.Length; i += 3)
        {
            for (int side = 0; side < 3; side++)
                DrawLineOnTexture(texture, Corner(i + side), Corner(i + (side + 1) % 3), Color.White);
        }
        texture.Apply();
        return new Sprite(texture, resolution);

        Vector2 Corner(int index) => data.Uv[data.Indices[index]] * resolution;
    }
}
