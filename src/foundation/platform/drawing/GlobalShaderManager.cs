/// <summary>Values of shaders that every material of the game gets when an object takes materials of its own.</summary>
public class GlobalShaderManager : SingletonManagerBase<GlobalShaderManager>
{
    [Authored]
    public abstract class ShaderPropertyBase
    {
        /// <summary>Such as "_RimColor".</summary>
        public string propertyName = "";

        public abstract void Apply(Material inMaterial);
    }

    [Authored]
    public class ShaderTexture : ShaderPropertyBase
    {
        public Texture? texture;

        public override void Apply(Material inMaterial) => inMaterial.SetTexture(propertyName, texture);
    }

    /// <summary>From 0 to 1.</summary>
    [Authored]
    public class ShaderZeroOneRange : ShaderPropertyBase
    {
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

        public override void Apply(Material inMaterial) => inMaterial.SetVector(propertyName, new Vector4(value, 0));
    }

    public List<ShaderTexture> textures = [];
    public List<ShaderZeroOneRange> ranges = [];
    public List<ShaderFloat> floats = [];
    public List<ShaderVector> vectors = [];

    public List<ShaderPropertyBase> AllProperties => [.. textures, .. ranges, .. floats, .. vectors];

    public void ApplyToMaterial(Material inMaterial)
    {
        foreach (var property in AllProperties)
            property.Apply(inMaterial);
    }
}
