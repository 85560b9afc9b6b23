// Eyes are drawn, not modelled: the look's shape and pupil become one picture that lies on the face.
public partial class ActorBodyPart
{
    private static readonly int _decal2Tex = Names.Id("_Decal2Tex");
    private static readonly int _mainTexHSV = Names.Id("_MainTexHSV");
    private static readonly int _maskTex = Names.Id("_MaskTex");

    /// <summary>Far below every level.</summary>
    private static readonly Vector3 _generatorPlace = new(0, -1100, 0);
    private static Material? _maskedBlitMat;

    /// <summary>The last frame in which eyes were drawn.</summary>
    private static int _eyesDrawnIn = -1;

    private readonly List<ActorBodyPartInstantiatedEyeDecal> _eyeDecalsInstantiated = [];
    private RenderTarget? _eyeDecalRenderTexture;
    private SceneObject? _eyeDecalParentGroup, _eyeDecalSpriteGroup;
    private Camera? _eyeDecalCamera;
    private Material? _eyeShapeMaterial, _eyePupilMaterial;

    public SceneObject? EyeDecalParentGroup => _eyeDecalParentGroup.OrNull();

    // --- The small studio where the picture is taken ------------------------------------------------------------

    public void InitEyeDecalSystem()
    {
        DestroyEyeDecalSystem(false);
        if (!_eyeDecalRenderTexture.Exists())
        {
            int size = ActorBase.DecalResolution;
            _eyeDecalRenderTexture = new RenderTarget(size, size, depth: false) { Name = $"{parentActorBase.ClassDef?.defName}_{bodyPartNode.defName}_ActorEyeDecal" };
        }
        _eyeDecalParentGroup = new SceneObject("EyeDecalGenerator - " + bodyPartNode.defName) { IsHidden = true };
        _eyeDecalParentGroup.Transform.Position = _generatorPlace;
        _eyeDecalCamera = MakeCamera(_eyeDecalParentGroup);
        _eyeDecalCamera.Target = _eyeDecalRenderTexture;
        // A picture at u, v of this object lies on the texture's u, v.
        _eyeDecalSpriteGroup = new SceneObject("Shape Sprites", _eyeDecalCamera.SceneObject);
        _eyeDecalSpriteGroup.Transform.LocalPosition = new Vector3(-0.5f, -0.5f, 1);
        foreach (var entry in EyeDecalEntries)
            _eyeDecalsInstantiated.Add(new ActorBodyPartInstantiatedEyeDecal(entry));
        _eyeDecalParentGroup.SetActive(false);
        _eyeShapeMaterial = ActorBase.EyeShapeSharedMaterial.OrNull()?.Copy();
        _eyePupilMaterial = ActorBase.EyePupilSharedMaterial.OrNull()?.Copy();
        PlaceEyes();
    }

    private static Camera MakeCamera(SceneObject studio) => new SceneObject("Decal Camera", studio).Add<Camera>(static camera =>
    {
        camera.Enabled = false;
        camera.IsOrthographic = true;
        camera.OrthographicSize = 0.5f;
        camera.Layers = GetLayer.Decal(returnMask: true);
        camera.Clear = ClearMode.Color;
        camera.Background = default;
    });

    /// <summary>Draws something once with each shader that eyes need: compiling them takes longer than a frame may.</summary>
    internal static void PrepareShaders(Sprite sprite)
    {
        var studio = new SceneObject("Eye shaders");
        studio.Transform.Position = _generatorPlace;
        var camera = MakeCamera(studio);
        foreach (string? shader in (ReadOnlySpan<string?>)["Tamsel/EyeSprite", null])
        {
            var visual = new SceneObject("Sprite", camera.SceneObject) { Layer = GetLayer.Decal() }.Add<SpriteVisual>(it => it.Sprite = sprite);
            visual.Transform.LocalPosition = Vector3.UnitZ;
            if (shader is not null)
                visual.Material = new Material(shader);
        }
        var (picture, eyes) = (RenderTarget.Take(16, 16, depth: false), RenderTarget.Take(16, 16, depth: false));
        camera.Render(picture);
        if (MaskedBlitMat.OrNull() is { } blit)
            Draw.Picture(picture, eyes, blit);
        picture.Return();
        eyes.Return();
        studio.DestroyNow();
    }

    public void DestroyEyeDecalSystem(bool destroyRenderTargets)
    {
        _eyeDecalParentGroup.OrNull()?.Destroy();
        _eyeDecalParentGroup = _eyeDecalSpriteGroup = null;
        _eyeDecalCamera = null;
        _eyeDecalsInstantiated.Clear();
        ShowEyes(null);
        _eyeShapeMaterial.OrNull()?.Destroy();
        _eyePupilMaterial.OrNull()?.Destroy();
        if (!destroyRenderTargets)
            return;
        _eyeDecalRenderTexture.OrNull()?.Destroy();
        _eyeDecalRenderTexture = null;
    }

    private void ShowEyes(RenderTarget? picture)
    {
        foreach (var material in instanceMaterials)
        {
            material.SetKeyword("USEDECAL2", picture.Exists());
            material.SetTexture(_decal2Tex, picture);
        }
    }

    // --- What has changed ---------------------------------------------------------------------------------------

    /// <summary>Applies the marks of the eyes; an early step may set marks for later ones.</summary>
    public IEnumerator RefreshEyeDecals()
    {
        if (parentActorBase.OrNull()?.Info is not { } look)
            yield break;
        if (Is(ActorInfoDirtyType.EyeAddRemove) || !_eyeDecalParentGroup.Exists())
        {
            InitEyeDecalSystem();
            MarkEyes(true);
        }
        if (Is(ActorInfoDirtyType.EyeShapeSprite))
            MakeShapes(look);
        if (Is(ActorInfoDirtyType.EyeShapeColor))
            _eyeShapeMaterial.OrNull()?.SetVector(_mainTexHSV, look.EyeShapeColorHSV.ToVector4());
        if (Is(ActorInfoDirtyType.EyeShapePosition))
        {
            foreach (var eye in _eyeDecalsInstantiated)
                eye.PlaceShapes(look.eyeShapeScale);
            Mark(ActorInfoDirtyType.EyePupilPosition);
        }
        if (Is(ActorInfoDirtyType.EyePupilSprite))
            MakePupils(look);
        if (Is(ActorInfoDirtyType.EyePupilColor))
            _eyePupilMaterial.OrNull()?.SetVector(_mainTexHSV, look.EyePupilColorHSV.ToVector4());
        if (Is(ActorInfoDirtyType.EyePupilPosition))
        {
            foreach (var eye in _eyeDecalsInstantiated)
            {
                eye.PlacePupils(look.eyePupilScale);
                eye.PlaceShapes(look.eyeShapeScale);
            }
        }
        // Creatures that come together must not hold up one picture with all of their eyes.
        while (_eyesDrawnIn == Clock.FrameCount)
            yield return null;
        if (!parentActorBase.Exists())
            yield break;
        _eyesDrawnIn = Clock.FrameCount;
        DrawEyes();
        yield return QRoutine.NoYield();
    }

    private bool Is(ActorInfoDirtyType type) => parentActorBase.IsDirty(type);
    private void Mark(ActorInfoDirtyType type) => parentActorBase.SetDirty(type, true);

    private void MakeShapes(ActorInfo look)
    {
        var (name, shape, clip) = ("", (Sprite?)null, (Sprite?)null);
        if (FindEye(look.eyeShapeDefID, static first => first.eyeShapeDefID) is { } def && def.GetComponent<BundleIDDefComponent>() is { } bundle)
        {
            name = def.defName;
            shape = ActorCacheManager.instance.OrNull()?.GetDecalSpriteByBundlePath(bundle.BundleID);
            clip = ActorCacheManager.instance.OrNull()?.GetDecalSpriteByBundlePath(bundle.BundleID + ActorCacheManager.ClipSuffix);
        }
        foreach (var eye in _eyeDecalsInstantiated)
        {
            bool twin = eye.decalEntry.mirror;
            eye.DestroyShapes();
            eye.shapeSprite = MakeSprite(name, shape, _eyeShapeMaterial, _eyeDecalSpriteGroup);
            eye.mirrorShapeSprite = twin ? MakeSprite(name, shape, _eyeShapeMaterial, _eyeDecalSpriteGroup) : null;
            eye.shapeClipSprite = MakeSprite(name + "_Clip", clip, null, _eyeDecalSpriteGroup);
            eye.mirrorShapeClipSprite = twin ? MakeSprite(name + "_Clip", clip, null, _eyeDecalSpriteGroup) : null;
        }
        Mark(ActorInfoDirtyType.EyeShapeColor);
        Mark(ActorInfoDirtyType.EyeShapePosition);
        Mark(ActorInfoDirtyType.EyePupilSprite);
        Mark(ActorInfoDirtyType.EyePupilPosition);
    }

    private void MakePupils(ActorInfo look)
    {
        var def = FindEye(look.eyePupilDefID, static first => first.eyePupilDefID);
        var pupil = def?.GetComponent<BundleIDDefComponent>() is { } bundle
            ? ActorCacheManager.instance.OrNull()?.GetDecalSpriteByBundlePath(bundle.BundleID)
            : null;
        foreach (var eye in _eyeDecalsInstantiated)
        {
            eye.DestroyPupils();
            eye.pupilSprite = MakeSprite(def?.defName ?? "", pupil, _eyePupilMaterial, _eyeDecalSpriteGroup);
            eye.mirrorPupilSprite = eye.decalEntry.mirror ? MakeSprite(def?.defName ?? "", pupil, _eyePupilMaterial, _eyeDecalSpriteGroup) : null;
        }
        Mark(ActorInfoDirtyType.EyePupilColor);
        Mark(ActorInfoDirtyType.EyePupilPosition);
    }

    /// <summary>A look without eyes that anybody knows gets those of its class.</summary>
    private BaseDef? FindEye(string defID, Func<ActorInfo, string> ofClass) =>
        (defID.Length > 0 ? CraftableItemChartData.GetDefWithDefID(defID, true) : null)
        ?? (parentActorBase.FirstLook is { } first ? CraftableItemChartData.GetDefWithDefID(ofClass(first), true) : null);

    private static SpriteVisual? MakeSprite(string name, Sprite? sprite, Material? material, SceneObject? group)
    {
        if (!sprite.Exists() || !group.Exists())
            return null;
        var holder = new SceneObject(name, group) { Layer = GetLayer.Decal() };
        holder.SetActive(false);
        return holder.Add<SpriteVisual>(visual =>
        {
            visual.Sprite = sprite;
            if (material.Exists())
                visual.Material = material;
        });
    }

    // --- The picture --------------------------------------------------------------------------------------------

    /// <summary>All shapes first; then each pupil, only where the inside of its own shape is.</summary>
    private void DrawEyes()
    {
        if (!_eyeDecalCamera.Exists() || !_eyeDecalRenderTexture.Exists() || !_eyeDecalParentGroup.Exists())
        {
            ShowEyes(null);
            return;
        }
        _eyeDecalParentGroup.SetActive(true);
        foreach (var eye in _eyeDecalsInstantiated)
        {
            eye.HideAll();
            eye.shapeSprite.OrNull()?.SceneObject.SetActive(true);
            eye.mirrorShapeSprite.OrNull()?.SceneObject.SetActive(true);
        }
        _eyeDecalCamera.Render(_eyeDecalRenderTexture);
        foreach (var eye in _eyeDecalsInstantiated)
            eye.HideAll();
        foreach (var eye in _eyeDecalsInstantiated)
        {
            DrawPupil(eye.shapeClipSprite, eye.pupilSprite);
            DrawPupil(eye.mirrorShapeClipSprite, eye.mirrorPupilSprite);
        }
        ShowEyes(_eyeDecalRenderTexture);
        _eyeDecalParentGroup.SetActive(false);
    }

    private void DrawPupil(SpriteVisual? clip, SpriteVisual? pupil)
    {
        if (!clip.Exists() || !pupil.Exists() || MaskedBlitMat.OrNull() is not { } blit)
            return;
        int size = _eyeDecalRenderTexture!.Width;
        var (mask, picture) = (RenderTarget.Take(size, size, depth: false), RenderTarget.Take(size, size, depth: false));
        DrawAlone(clip, mask);
        DrawAlone(pupil, picture);
        blit.SetTexture(_maskTex, mask);
        Draw.Picture(picture, _eyeDecalRenderTexture, blit);
        blit.SetTexture(_maskTex, null);
        mask.Return();
        picture.Return();
    }

    private void DrawAlone(SpriteVisual sprite, RenderTarget into)
    {
        sprite.SceneObject.SetActive(true);
        _eyeDecalCamera!.Render(into);
        sprite.SceneObject.SetActive(false);
    }

    private static Material? MaskedBlitMat
    {
        get
        {
            if (_maskedBlitMat.Exists())
                return _maskedBlitMat;
            if (Shader.Find("Tamsel/Tamsel_Avatar_MaskedDecalBlit") is { } shader)
                return _maskedBlitMat = new Material(shader);
            Dbg.LogError("#DECAL# Missing MaskDecal Shader!");
            return null;
        }
    }
}
