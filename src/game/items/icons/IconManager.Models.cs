// Renders models as icons. Each model stands at its own place far below the world, in front of its own camera.
public partial class IconManager
{
    private const int RigCount = 200;
    private const int ModelsPerFrame = 2;
    private const float RigDistance = 30;
    private const float RigHeight = -500;

    /// <summary>Larger models are shown at a smaller scale.</summary>
    private const float LargestModel = 8;

    /// <summary>The layer of the models. The world's cameras don't draw it.</summary>
    private const string RigLayer = "Decal";

    /// <summary>
    /// The camera's distance from parts of creatures, as a share of the distance at which the model would fill half of the picture's height.
    /// </summary>
    private const float DistanceFactor = 0.75f;

    /// <summary>How much larger the picture is than a model that fills it.</summary>
    private const float Margin = 1.06f;
    private const float LightIntensity = 0.9f;

    /// <summary>How much of a creature is around each joint of its head.</summary>
    private const float JointMargin = 0.24f;

    private readonly Stack<int> _freeXPositions = new();

    /// <summary>Models that wait to be rendered for the first time.</summary>
    private readonly Queue<(IconManagerEntry Entry, SceneObject Model)> _loadedModels = [];

    private void FreeAllRigs()
    {
        _freeXPositions.Clear();
        for (int i = 0; i < RigCount; i++)
            _freeXPositions.Push(i);
    }

    private static int SideOf(Icon3DTextureSize size) => size switch
    {
        Icon3DTextureSize.Enormous => 2048,
        Icon3DTextureSize.Large => 512,
        Icon3DTextureSize.Medium => 256,
        _ => 128,
    };

    private bool StartModel(IconManagerEntry entry)
    {
        if (entry.Component<Icon3DDefComponent>() is not { } icon)
            return false;
        HoldBundle(entry, icon);
        entry.icon3DDefComponent = icon;
        var holder = entry.bundleReferenceObject!;
        icon.Get3DIconModel(holder, holder, model =>
        {
            if (model.Exists())
            {
                _loadedModels.Enqueue((entry, model));
                return;
            }
            entry.loadEnded = true;
            LogError($"Failed to assign model icon from def {icon.defName}");
            EndWithoutIcon(entry);
        }, entry.item, entry.def, entry.info);
        return true;
    }

    /// <summary>Renders what has loaded. Only some models in each frame, so that a quickly scrolled list doesn't stop.</summary>
    private void ShowLoadedModels()
    {
        int left = ModelsPerFrame;
        while (left > 0 && _loadedModels.TryDequeue(out var loaded))
        {
            var (entry, model) = loaded;
            entry.loadEnded = true;
            if (!entry.IsWanted || !model.Exists())
            {
                model.OrNull()?.Destroy();
                continue;
            }
            left--;
            if (TrySetIconModel(entry, model))
            {
                Render(entry, focus: entry.icon3DDefComponent!.useAutoCentering, resetsRotation: true);
                entry.finishedDownloadAndSetup = true;
            }
            else
                EndWithoutIcon(entry);
        }
    }

    private bool TrySetIconModel(IconManagerEntry entry, SceneObject model)
    {
        if (!_freeXPositions.TryPop(out int place))
        {
            Dbg.Report("Exception in SetIconModel! All places for models are taken.");
            model.Destroy();
            return false;
        }
        entry.iconXPosition = place;
        // The window with the icon may stay open while the player travels.
        model.Get<WorldObject>().OrNull()?.StayInEveryRoom();
        ApplyColors(entry, model);
        if (entry.Component<ActorBodyPartDefComponent>() is { } part)
            model.GetOrAdd<UI_3DIcon_BodyPart>().Setup(entry.info as ActorInfo, part, () => entry.refresh = true);
        model.SetActive(true);
        // Pictures look the same in every land. Only visible parts are changed, so the model must be active by now.
        model.Transform.DisableGlobalAmbientColor(forceDisable: true);
        var icon = entry.icon3DDefComponent!;
        entry.iconParent = new SceneObject($"{icon.defName}_Icon");
        entry.iconParent.KeepAcrossScenes();
        entry.iconParent.Transform.Position = new Vector3(RigDistance * place, RigHeight, 0);
        entry.iconObject = WithCenteredPivot(model);
        entry.iconObject.Transform.SetParentAndResetToZero(entry.iconParent.Transform);
        int side = SideOf(entry.textureSize);
        entry.iconObjectRenderTex = new RenderTarget(side, side, samples: 4) { Name = entry.iconParent.Name };
        entry.iconObjectRenderCamera = new SceneObject("Icon Camera", entry.iconParent).Add<Camera>(camera =>
        {
            camera.Enabled = false;
            camera.Layers = Layers.Mask(RigLayer);
            camera.Clear = ClearMode.Color;
            camera.Background = Color.Clear;
            camera.Target = entry.iconObjectRenderTex;
            // The camera stands very close to small things.
            camera.Near = 0.02f;
            camera.Far = RigDistance;
        });
        entry.iconObjectRenderCamera.SceneObject.Add<CameraNoFog>();
        // The world's sun may shine from behind the model.
        new SceneObject("Icon Light", entry.iconObjectRenderCamera.SceneObject).Add<Light>(light =>
        {
            light.Kind = LightKind.Point;
            light.Intensity = LightIntensity;
        });
        if (entry.animationType == Icon3DAnimationType.TouchSpinner)
        {
            var spinner = entry.ownerImage.SceneObject.Get<UI_SpinWithMouse>() ?? entry.ownerImage.SceneObject.Add<UI_SpinWithMouse>();
            spinner.target = entry.iconObject.Transform;
        }
        // Models with particles must be rendered in each frame, because particles move. A model without moving parts always looks the same:
        // to render it once keeps lists of things quick.
        bool hasParticles = entry.iconObject.GetInChildren<ParticleEffect>(inactive: true) is not null;
        if (entry.animationType == Icon3DAnimationType.None && hasParticles)
            entry.animationType = Icon3DAnimationType.Updating;
        else if (entry.animationType == Icon3DAnimationType.Updating && !hasParticles && !CanMove(entry.iconObject))
            entry.animationType = Icon3DAnimationType.None;
        return true;
    }

    private static bool CanMove(SceneObject model) => model.GetInChildren<ActorBase>(inactive: true) is not null
        || model.GetInChildren<Animator>(inactive: true) is not null || model.GetInChildren<ClipAnimation>(inactive: true) is not null;

    /// <summary>Colours the model like the item or, without an item, like a new one.</summary>
    private static void ApplyColors(IconManagerEntry entry, SceneObject model)
    {
        var colors = entry.item?.GetComponent<ColorableItemComponent>();
        if (colors is null && (entry.item?.Def ?? entry.def) is { } def && def.HasComponent<ColorableDefComponent>())
            colors = ColorableItemComponent.CreateFromDef(def);
        foreach (var visual in model.GetAllInChildren<Visual>(inactive: true))
            colors?.ApplyColorsToRenderer(visual);
    }

    /// <summary>
    /// Puts the model into an object at its centre, so that it rotates around its middle. Creatures are left as they are.
    /// </summary>
    private static SceneObject WithCenteredPivot(SceneObject model)
    {
        if (model.Get<ActorBase>() is not null || !TryGetBounds(model, null, out var bounds))
            return model;
        var pivot = new SceneObject($"{model.Name}_Pivot");
        pivot.Transform.Position = bounds.Center;
        model.SetParent(pivot);
        // Houses would reach into the pictures beside them.
        pivot.Transform.LocalScale = new Vector3(MathF.Min(1, LargestModel / bounds.Size.Length()));
        return pivot;
    }

    private void DestroyRig(IconManagerEntry entry)
    {
        entry.iconParent.OrNull()?.Destroy();
        entry.iconObjectRenderTex.OrNull()?.Destroy();
        if (entry.iconXPosition >= 0)
            _freeXPositions.Push(entry.iconXPosition);
    }

    private void UpdateModel(IconManagerEntry entry)
    {
        if (entry.refresh)
        {
            entry.refresh = false;
            Render(entry, focus: false, resetsRotation: true);
        }
        else if (entry.animationType == Icon3DAnimationType.Rotate)
        {
            entry.iconObject!.Transform.LocalAngles = new Vector3(0, _iconRotationDegrees, 0);
            Render(entry, focus: false, resetsRotation: false);
        }
        else if (entry.animationType != Icon3DAnimationType.None)
            Render(entry, focus: false, resetsRotation: entry.animationType == Icon3DAnimationType.Updating);
    }

    private static void Render(IconManagerEntry entry, bool focus, bool resetsRotation)
    {
        var (icon, model, camera) = (entry.icon3DDefComponent!, entry.iconObject!, entry.iconObjectRenderCamera!);
        entry.iconParent!.SetActive(true);
        entry.iconParent.SetLayerBelow(Layers.Index(RigLayer));
        if (resetsRotation)
        {
            model.Transform.LocalAngles = icon.rotation;
            if (!icon.useAutoCentering)
            {
                model.Transform.LocalScale = new Vector3(icon.scale);
                model.Transform.LocalPosition = icon.offset;
            }
        }
        if (focus)
        {
            var bounds = CalculateBounds(model, entry.focusNames);
            float distance = DistanceTo(bounds, float.DegreesToRadians(camera.FieldOfView / 2), entry.focusNames is null);
            camera.Transform.Position = bounds.Center + new Vector3(0, 0, distance);
            camera.Transform.LookAt(bounds.Center);
            if (camera.GetInChildren<Light>(inactive: true).OrNull() is { } light)
            {
                light.Transform.LocalPosition = new Vector3(-0.5f, 0.6f, 0.1f) * distance;
                light.Range = distance * 3;
            }
        }
        TamselCamera.RenderWhole(camera);
        entry.ownerImage.Texture = entry.iconObjectRenderTex;
        FadeIn(entry.ownerImage);
        if (entry.animationType == Icon3DAnimationType.None)
            entry.iconParent.SetActive(false);
    }

    /// <param name="bounds">The box around the model.</param>
    /// <param name="halfAngle">Half of the camera's field of view.</param>
    /// <param name="isWhole">Whether the whole model is shown, and not a part of a creature, which needs some room around it.</param>
    private static float DistanceTo(Bounds bounds, float halfAngle, bool isWhole)
    {
        var size = bounds.Size;
        // Most things are round: they are narrower at the front than the box around them.
        return isWhole
            ? MathF.Max(size.X, size.Y) / 2 / MathF.Tan(halfAngle) * Margin + size.Z / 4
            : MathF.Max(size.X, MathF.Max(size.Y, size.Z)) / MathF.Tan(halfAngle) * DistanceFactor;
    }

    /// <summary>The box around a model.</summary>
    /// <param name="inObject">The model.</param>
    /// <param name="inFocusNames">If given, only parts whose names contain one of these texts count.</param>
    public static Bounds CalculateBounds(SceneObject inObject, List<string>? inFocusNames) =>
        TryGetBounds(inObject, inFocusNames, out var bounds) ? bounds : default;

    private static bool TryGetBounds(SceneObject model, List<string>? focusNames, out Bounds bounds)
    {
        bounds = Bounds.Empty;
        foreach (var visual in model.GetAllInChildren<Visual>(inactive: true))
        {
            if (visual is ParticleEffect or ContactShadow)
                continue;
            if (focusNames is null || focusNames.Exists(name => visual.Name.Contains(name, StringComparison.OrdinalIgnoreCase)))
                bounds.Add(visual.Bounds);
        }
        if (!bounds.IsEmpty || focusNames is null)
            return !bounds.IsEmpty;
        // The parts of a creature are one skin. Its joints tell where they are.
        foreach (var joint in model.GetAllInChildren<Transform>(inactive: true))
        {
            if (focusNames.Exists(name => joint.Name.Equals(name, StringComparison.OrdinalIgnoreCase)))
                bounds.Add(Bounds.Around(joint.Position, new Vector3(JointMargin)));
        }
        return !bounds.IsEmpty;
    }
}
