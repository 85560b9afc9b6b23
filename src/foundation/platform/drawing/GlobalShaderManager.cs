/// <summary>Shader values for all materials of the game. Objects apply them when they create materials of their own.</summary>
public class GlobalShaderManager : SingletonManagerBase<GlobalShaderManager>
{
    /// <summary>
    /// One named shader value. Each subclass holds a value of its own type and knows which setter
    /// of the material takes it.
    /// </summary>
    [Authored]
    public abstract class ShaderPropertyBase
    {
        /// <summary>The name in the shader, such as "_RimColor".</summary>
        public string propertyName = "";

        public abstract void Apply(Material inMaterial);
    }

    [Authored]
    public class ShaderTexture : ShaderPropertyBase
    {
        public Texture? texture;

        public override void Apply(Material inMaterial) => inMaterial.SetTexture(propertyName, texture);
    }

    /// <summary>A number from 0 to 1.</summary>
    [Authored]
    public class ShaderZeroOneRange : ShaderPropertyBase
    {
        /// <summary>
        /// Apply passes the number on as it is, so whoever sets it keeps it in the range.
        /// </summary>
        public float value;

        public override void Apply(Material inMaterial) => inMaterial.SetFloat(propertyName, value);
    }

    [Authored]
    public class ShaderFloat : ShaderPropertyBase
    {
        public float value;

        public override void Apply(Material inMaterial) => inMaterial.SetFloat(propertyName, value);
    }

    [Authored]
    public class ShaderVector : ShaderPropertyBase
    {
        public Vector3 value;

        /// <summary>
        /// Materials take vectors of four numbers, so the last one is filled with 0: (1, 2, 3)
        /// becomes (1, 2, 3, 0).
        /// </summary>
        public override void Apply(Material inMaterial) => inMaterial.SetVector(propertyName, new Vector4(value, 0));
    }

    public List<ShaderTexture> textures = [];
    public List<ShaderZeroOneRange> ranges = [];
    public List<ShaderFloat> floats = [];
    public List<ShaderVector> vectors = [];

    /// <summary>
    /// Builds a new list at each read, so adding to the result doesn't change the manager. Keep it
    /// when reading it in a loop.
    /// </summary>
    public List<ShaderPropertyBase> AllProperties => [.. textures, .. ranges, .. floats, .. vectors];

    /// <summary>
    /// Changes the given material itself. If two entries share a property name and type, the later
    /// one in the order of AllProperties wins, so a float overrides a range.
    /// </summary>
    public void ApplyToMaterial(Material inMaterial)
    {
        foreach (var property in AllProperties)
            property.Apply(inMaterial);
    }
}
