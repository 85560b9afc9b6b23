// Draws the eyes into a texture that lies over the head's own one. Shapes and pupils come from the look.
public partial class ActorBodyPart
{
    private static readonly int _decal2Tex = Names.Id("_Decal2Tex");
    private static readonly int _mainTexHSV = Names.Id("_MainTexHSV");
    private static readonly int _maskTex = Names.Id("_MaskTex");

    /// <summary>Eyes are drawn far below every level, where no camera sees them.</summary>
    private static readonly Vector3 _eyeStudioPosition = new(0, -1100, 0);
    /// <summary>
    /// Shared by the eyes of all creatures and created on first use. Whoever sets a texture on it
    /// must take it off again.
    /// </summary>
    private static Material? _maskedBlitMat;

    /// <summary>The last frame in which the eyes of any creature were drawn.</summary>
    private static int _eyesDrawnIn = -1;

    /// <summary>
    /// One item for each entry in EyeDecalEntries. An item starts without sprites, and MakeShapes
    /// and MakePupils fill it.
    /// </summary>
    private readonly List<ActorBodyPartInstantiatedEyeDecal> _eyeDecalsInstantiated = [];
    /// <summary>
    /// Outlives a rebuild of the eye system: only DestroyEyeDecalSystem(true) destroys it.
    /// </summary>
    private RenderTarget? _eyeDecalRenderTexture;
    private SceneObject? _eyeDecalParentGroup, _eyeDecalSpriteGroup;
    private Camera? _eyeDecalCamera;
    /// <summary>
    /// Copies for this part alone, so that setting the colour of one creature's eyes doesn't change
    /// those of others. Both eyes and their mirrored twins use the same copy.
    /// </summary>
    private Material? _eyeShapeMaterial, _eyePupilMaterial;

    public SceneObject? EyeDecalParentGroup => _eyeDecalParentGroup.OrNull();

    /// <summary>
    /// Builds the studio for the eyes: camera, sprite group and one item per entry. An existing
    /// render texture is reused. It creates no sprites and draws nothing, so RefreshEyeDecals has
    /// to follow with the eye types marked dirty.
    /// </summary>
    public void InitEyeDecalSystem()
    {
        DestroyEyeDecalSystem(false);
        if (!_eyeDecalRenderTexture.Exists())
        {
            int size = ActorBase.DecalResolution;
            _eyeDecalRenderTexture = new RenderTarget(size, size, depth: false)
            {
                Name = $"{parentActorBase.ClassDef?.defName}_{bodyPartNode.defName}_ActorEyeDecal",
            };
        }
        _eyeDecalParentGroup = new SceneObject("EyeDecalGenerator - " + bodyPartNode.defName) { IsHidden = true };
        _eyeDecalParentGroup.Transform.Position = _eyeStudioPosition;
        _eyeDecalCamera = MakeCamera(_eyeDecalParentGroup);
        _eyeDecalCamera.Target = _eyeDecalRenderTexture;
        // A sprite at position u, v in this group appears at u, v of the texture.
        _eyeDecalSpriteGroup = new SceneObject("Shape Sprites", _eyeDecalCamera.SceneObject);
        // The camera sees from -0.5 to 0.5 in both directions, so half a unit is taken off. A
        // sprite at 0.25, 0.75 lies at -0.25, 0.25 for the camera, which is a quarter from the
        // left and three quarters up. The 1 puts it in front of the camera.
        _eyeDecalSpriteGroup.Transform.LocalPosition = new Vector3(-0.5f, -0.5f, 1);
        foreach (var entry in EyeDecalEntries)
            _eyeDecalsInstantiated.Add(new ActorBodyPartInstantiatedEyeDecal(entry));
        // The studios of all creatures stand at the same place. A group that stayed active would
        // also appear in the pictures of other creatures.
        _eyeDecalParentGroup.SetActive(false);
        _eyeShapeMaterial = ActorBase.EyeShapeSharedMaterial.OrNull()?.Copy();
        _eyePupilMaterial = ActorBase.EyePupilSharedMaterial.OrNull()?.Copy();
        PlaceEyes();
    }

    /// <summary>
    /// Also used by InitDecalSystem, so a change here affects the decals of all parts, not just the
    /// eyes.
    /// </summary>
    private static Camera MakeCamera(SceneObject studio) => new SceneObject("Decal Camera", studio).Add<Camera>(static camera =>
    {
        // A disabled camera draws only when Render is called, and not in each frame.
        camera.Enabled = false;
        camera.IsOrthographic = true;
        // This is half the height, so the camera sees exactly one unit from bottom to top.
        camera.OrthographicSize = 0.5f;
        camera.Layers = GetLayer.Decal(returnMask: true);
        camera.Clear = ClearMode.Color;
        // The default colour has an alpha of 0, so the texture stays transparent where no sprite
        // lies.
        camera.Background = default;
    });

    /// <summary>
    /// Draws a sprite once with each shader that eyes need. The graphics driver compiles a shader when it is first used, which would
    /// make the game stutter later.
    /// </summary>
    internal static void PrepareShaders(Sprite sprite)
    {
        var studio = new SceneObject("Eye shaders");
        studio.Transform.Position = _eyeStudioPosition;
        var camera = MakeCamera(studio);
        // The null stands for the default material of a sprite, which the clip sprites use.
        foreach (string? shader in (ReadOnlySpan<string?>)["Tamsel/EyeSprite", null])
        {
            var visual = new SceneObject("Sprite", camera.SceneObject) { Layer = GetLayer.Decal() }.Add<SpriteVisual>(it => it.Sprite = sprite);
            visual.Transform.LocalPosition = Vector3.UnitZ;
            if (shader is not null)
                visual.Material = new Material(shader);
        }
        // The pictures are thrown away, so a tiny size is enough to get the shaders used.
        var picture = RenderTarget.Take(16, 16, depth: false);
        var eyes = RenderTarget.Take(16, 16, depth: false);
        camera.Render(picture);
        // The masked blit that DrawPupil needs has a shader of its own, so it is run once, too.
        if (MaskedBlitMat.OrNull() is { } blit)
            Draw.Picture(picture, eyes, blit);
        picture.Return();
        eyes.Return();
        // This studio is active and stands where the eyes are drawn, so it must be gone before
        // another camera renders there.
        studio.DestroyNow();
    }

    /// <summary>
    /// The sprites are children of the group and go with it, so clearing the list is enough. With
    /// false, the render texture stays for the next InitEyeDecalSystem.
    /// </summary>
    public void DestroyEyeDecalSystem(bool destroyRenderTargets)
    {
        _eyeDecalParentGroup.OrNull()?.Destroy();
        _eyeDecalParentGroup = _eyeDecalSpriteGroup = null;
        _eyeDecalCamera = null;
        _eyeDecalsInstantiated.Clear();
        // Takes the texture off the materials before it may be destroyed below.
        ShowEyes(null);
        _eyeShapeMaterial.OrNull()?.Destroy();
        _eyePupilMaterial.OrNull()?.Destroy();
        if (!destroyRenderTargets)
            return;
        _eyeDecalRenderTexture.OrNull()?.Destroy();
        _eyeDecalRenderTexture = null;
    }

    /// <summary>
    /// Puts the picture of the eyes over the part's own texture. With null, it switches that layer
    /// off.
    /// </summary>
    private void ShowEyes(RenderTarget? picture)
    {
        foreach (var material in instanceMaterials)
        {
            material.SetKeyword("USEDECAL2", picture.Exists());
            material.SetTexture(_decal2Tex, picture);
        }
    }

    /// <summary>Updates the eyes after changes of the look. An earlier step can set types dirty that a later one handles.</summary>
    public IEnumerator RefreshEyeDecals()
    {
        // Draw the eyes of only one creature per frame, so that several new creatures don't make the game stutter. This waits first, so that what
        // the player changes meanwhile is drawn, too.
        while (_eyesDrawnIn == Clock.FrameCount)
            yield return null;
        // Read only after the wait, since the creature may have been destroyed meanwhile.
        if (parentActorBase.OrNull()?.Info is not { } look)
            yield break;
        // Rebuilding drops all sprites, so each later step has to run again, whatever was dirty
        // before.
        if (IsDirty(ActorInfoDirtyType.EyeAddRemove) || !_eyeDecalParentGroup.Exists())
        {
            InitEyeDecalSystem();
            MarkEyes(true);
        }
        // The order of these steps matters, since each may only set types dirty that are checked
        // further down. A new shape alone is enough to run them all: MakeShapes asks for the
        // shapes' colour and position and for new pupils, and MakePupils then asks for the pupils'
        // colour and position.
        if (IsDirty(ActorInfoDirtyType.EyeShapeSprite))
            MakeShapes(look);
        if (IsDirty(ActorInfoDirtyType.EyeShapeColor))
            _eyeShapeMaterial.OrNull()?.SetVector(_mainTexHSV, look.EyeShapeColorHSV.ToVector4());
        if (IsDirty(ActorInfoDirtyType.EyeShapePosition))
        {
            foreach (var eye in _eyeDecalsInstantiated)
                eye.PlaceShapes(look.eyeShapeScale);
            // Pupils belong to their shapes, so they are placed again after these have moved.
            SetDirty(ActorInfoDirtyType.EyePupilPosition);
        }
        if (IsDirty(ActorInfoDirtyType.EyePupilSprite))
            MakePupils(look);
        if (IsDirty(ActorInfoDirtyType.EyePupilColor))
            _eyePupilMaterial.OrNull()?.SetVector(_mainTexHSV, look.EyePupilColorHSV.ToVector4());
        if (IsDirty(ActorInfoDirtyType.EyePupilPosition))
        {
            foreach (var eye in _eyeDecalsInstantiated)
            {
                eye.PlacePupils(look.eyePupilScale);
                eye.PlaceShapes(look.eyeShapeScale);
            }
        }
        // Makes the other creatures wait in the loop above until the next frame. If three are
        // ready in frame 100, they are drawn in frames 100, 101 and 102.
        _eyesDrawnIn = Clock.FrameCount;
        // Draws even if nothing was dirty. The dirty types aren't cleared here: InstantiateRoutine
        // does that with MarkEyes(false) once this routine has ended.
        DrawEyes();
        yield return QRoutine.NoYield();
    }

    private bool IsDirty(ActorInfoDirtyType type) => parentActorBase.IsDirty(type);
    private void SetDirty(ActorInfoDirtyType type) => parentActorBase.SetDirty(type, true);

    /// <summary>
    /// Replaces the shape sprites of all eyes, and the clips that later cut off the pupils. Without
    /// a definition or picture, MakeSprite returns null and the eyes have no shapes.
    /// </summary>
    private void MakeShapes(ActorInfo look)
    {
        string name = "";
        Sprite? shape = null, clip = null;
        if (FindEye(look.eyeShapeDefID, static first => first.eyeShapeDefID) is { } def && def.GetComponent<BundleIDDefComponent>() is { } bundle)
        {
            name = def.defName;
            shape = ActorCacheManager.instance.OrFail().GetDecalSpriteByBundlePath(bundle.BundleID);
            clip = ActorCacheManager.instance.OrFail().GetDecalSpriteByBundlePath(bundle.BundleID + ActorCacheManager.ClipSuffix);
        }
        foreach (var eye in _eyeDecalsInstantiated)
        {
            bool twin = eye.decalEntry.mirror;
            eye.DestroyShapes();
            eye.shapeSprite = MakeSprite(name, shape, _eyeShapeMaterial, _eyeDecalSpriteGroup);
            eye.mirrorShapeSprite = twin ? MakeSprite(name, shape, _eyeShapeMaterial, _eyeDecalSpriteGroup) : null;
            // The clip gets no material of its own, so the colour of the shape doesn't change the
            // mask.
            eye.shapeClipSprite = MakeSprite(name + "_Clip", clip, null, _eyeDecalSpriteGroup);
            eye.mirrorShapeClipSprite = twin ? MakeSprite(name + "_Clip", clip, null, _eyeDecalSpriteGroup) : null;
        }
        SetDirty(ActorInfoDirtyType.EyeShapeColor);
        SetDirty(ActorInfoDirtyType.EyeShapePosition);
        SetDirty(ActorInfoDirtyType.EyePupilSprite);
        SetDirty(ActorInfoDirtyType.EyePupilPosition);
    }

    /// <summary>
    /// Works like MakeShapes, but without clips, since a pupil is cut by the clip of its shape.
    /// </summary>
    private void MakePupils(ActorInfo look)
    {
        var def = FindEye(look.eyePupilDefID, static first => first.eyePupilDefID);
        var pupil = def?.GetComponent<BundleIDDefComponent>() is { } bundle
            ? ActorCacheManager.instance.OrFail().GetDecalSpriteByBundlePath(bundle.BundleID)
            : null;
        foreach (var eye in _eyeDecalsInstantiated)
        {
            eye.DestroyPupils();
            eye.pupilSprite = MakeSprite(def?.defName ?? "", pupil, _eyePupilMaterial, _eyeDecalSpriteGroup);
            eye.mirrorPupilSprite = eye.decalEntry.mirror ? MakeSprite(def?.defName ?? "", pupil, _eyePupilMaterial, _eyeDecalSpriteGroup) : null;
        }
        SetDirty(ActorInfoDirtyType.EyePupilColor);
        SetDirty(ActorInfoDirtyType.EyePupilPosition);
    }

    /// <summary>Finds the definition of a shape or pupil. If it doesn't exist, uses that of the class's first look.</summary>
    private BaseDef? FindEye(string defID, Func<ActorInfo, string> ofClass) =>
        (defID.Length > 0 ? CraftableItemChartData.GetDefWithDefID(defID, true) : null)
        ?? (parentActorBase.Species.FirstLook is { } first ? CraftableItemChartData.GetDefWithDefID(ofClass(first), true) : null);

    /// <summary>
    /// Returns null if there is no picture or no group, so those who use the result have to check
    /// it.
    /// </summary>
    private static SpriteVisual? MakeSprite(string name, Sprite? sprite, Material? material, SceneObject? group)
    {
        if (!sprite.Exists() || !group.Exists())
            return null;
        var holder = new SceneObject(name, group) { Layer = GetLayer.Decal() };
        // Sprites start hidden because they share one group and one camera. A visible one would
        // get into pictures that are meant for another sprite.
        holder.SetActive(false);
        return holder.Add<SpriteVisual>(visual =>
        {
            visual.Sprite = sprite;
            if (material.Exists())
                visual.Material = material;
        });
    }

    /// <summary>Draws all shapes first. Then draws each pupil, but only inside its own shape.</summary>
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
            // Hides clips and pupils, too, so that the first picture holds nothing but shapes.
            eye.HideAll();
            eye.shapeSprite.OrNull()?.SceneObject.SetActive(true);
            eye.mirrorShapeSprite.OrNull()?.SceneObject.SetActive(true);
        }
        // Clears the texture and so removes the previous eyes. It has to run before the pupils,
        // which are added on top.
        _eyeDecalCamera.Render(_eyeDecalRenderTexture);
        foreach (var eye in _eyeDecalsInstantiated)
            eye.HideAll();
        // Each pupil is drawn on its own, so that one that reaches beyond its eye can't show up
        // inside the other.
        foreach (var eye in _eyeDecalsInstantiated)
        {
            DrawPupil(eye.shapeClipSprite, eye.pupilSprite);
            DrawPupil(eye.mirrorShapeClipSprite, eye.mirrorPupilSprite);
        }
        ShowEyes(_eyeDecalRenderTexture);
        _eyeDecalParentGroup.SetActive(false);
    }

    /// <summary>
    /// Draws the clip and the pupil into two temporary pictures and blends the pupil into the eye
    /// texture through the mask. If a sprite or the shader is missing, the eye keeps its shape but
    /// gets no pupil.
    /// </summary>
    private void DrawPupil(SpriteVisual? clip, SpriteVisual? pupil)
    {
        if (!clip.Exists() || !pupil.Exists() || MaskedBlitMat.OrNull() is not { } blit)
            return;
        // All three pictures have the same size and come from the same camera, so their pixels
        // match without any offset.
        int size = _eyeDecalRenderTexture!.Width;
        var (mask, picture) = (RenderTarget.Take(size, size, depth: false), RenderTarget.Take(size, size, depth: false));
        DrawAlone(clip, mask);
        DrawAlone(pupil, picture);
        blit.SetTexture(_maskTex, mask);
        Draw.Picture(picture, _eyeDecalRenderTexture, blit);
        // The material is shared and outlives this call, so it must let go of the mask before the
        // mask is returned and used for something else.
        blit.SetTexture(_maskTex, null);
        mask.Return();
        picture.Return();
    }

    /// <summary>
    /// Relies on all other sprites in the group being hidden, which DrawEyes sees to before it
    /// draws pupils.
    /// </summary>
    private void DrawAlone(SpriteVisual sprite, RenderTarget into)
    {
        sprite.SceneObject.SetActive(true);
        _eyeDecalCamera!.Render(into);
        sprite.SceneObject.SetActive(false);
    }

    /// <summary>
    /// Creates the material on first use. If the shader is missing, nothing is remembered, so each
    /// call searches again and logs the error again. Callers must cope with null.
    /// </summary>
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
