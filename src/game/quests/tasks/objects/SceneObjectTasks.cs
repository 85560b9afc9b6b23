// Steps that switch, colour and destroy objects of the scene.

public sealed class SetSceneObjectActive : ActionTask
{
    public GraphValue<SceneObject> sceneObject = new();
    public GraphValue<bool> setActive = true;

    public override string Info => $"Set {(setActive.Value ? "active" : "inactive")}: {sceneObject.Value.OrNull()?.Name}";

    /// <summary>
    /// A returned text reports what is missing and null lets the step through, so the object has to
    /// exist by the time the step is initialised.
    /// </summary>
    protected override string? OnInit() => sceneObject.Value.Exists() ? null : "It needs sceneObject=\"#…\".";

    protected override void OnExecute()
    {
        // The object is looked up again because it can be destroyed between OnInit and this point.
        // Then nothing is switched, and the step ends all the same.
        sceneObject.Value.OrNull()?.SetActive(setActive.Value);
        EndAction();
    }
}

/// <summary>Switches an object of any loaded scene, found by its name.</summary>
public sealed class SetSceneObjectActiveByName : ActionTask
{
    public GraphValue<string> sceneObjectName = "";
    public GraphValue<bool> setActive = true;

    protected override void OnExecute()
    {
        // The plain search comes first and the one with inactive: true is the fallback, which lets
        // the step switch on an object that is off. If neither finds the name, the step ends
        // without a message.
        string name = sceneObjectName.Value ?? "";
        (Objects.Find(name) ?? Objects.Find(name, inactive: true))?.SetActive(setActive.Value);
        EndAction();
    }
}

public sealed class SetSceneObjectsActive : ActionTask
{
    public GraphValue<List<SceneObject>> sceneObjects = new();
    public GraphValue<bool> setActive = true;

    public override string Info
    {
        get
        {
            // Every object gets its own line with this text in front. Two objects A and B give
            // "Set  active: A" and "Set  active: B", and a missing object leaves only the prefix.
            string prefix = $"Set  {(setActive.Value ? "active" : "inactive")}: ";
            return sceneObjects.Value is { Count: > 0 } all ? string.Join('\n', all.Select(one => prefix + one.OrNull()?.Name)) : prefix + "NONE";
        }
    }

    protected override void OnExecute()
    {
        // Works from the last object to the first. The static call makes a reversed copy, whereas
        // the list's own Reverse would turn around the list that the graph holds.
        foreach (var one in Enumerable.Reverse(sceneObjects.Value ?? []))
            one.OrNull()?.SetActive(setActive.Value);
        EndAction();
    }
}

/// <summary>Gives an object a colour of its own, once.</summary>
public sealed class SetSceneObjectColor : ActionTask
{
    public GraphValue<SceneObject> reference = new();
    public GraphValue<string> colorProperty = "_Color";
    public GraphValue<Color> color = Color.White;

    /// <summary>
    /// The colouring is done here and not in OnExecute, so the values of reference, colorProperty
    /// and color at initialisation count. A change to them between then and the step's turn has no
    /// effect.
    /// </summary>
    protected override string? OnInit()
    {
        if (reference.Value.OrNull() is not { } target)
            return "Missing reference on SetColor task";
        if (target.Get<Visual>().OrNull() is not { } visual)
            return $"{target.Name} has nothing that could be coloured.";
        // Other objects may use the same materials.
        target.Transform.SplitAllMaterials();
        // Slots without a material, or whose material lacks this property, are passed over. If
        // that applies to all of them, nothing is coloured and null still reports success.
        string property = colorProperty.Value ?? "";
        for (int slot = 0; slot < visual.MaterialCount; slot++)
        {
            if (visual.GetMaterial(slot) is { } material && material.Has(property))
                material.SetColor(property, color.Value);
        }
        return null;
    }
}

public sealed class DestroyMultipleSceneObjects : ActionTask
{
    /// <summary>Whether the objects are gone before the next step, and not only at the end of the frame.</summary>
    public bool immediately;
    public GraphValue<List<SceneObject>> sceneObjects = new();

    /// <summary>
    /// Lists the names from last to first, the same order in which OnExecute destroys the objects.
    /// </summary>
    public override string Info => sceneObjects.Value is { Count: > 0 } all
        ? string.Join('\n', Enumerable.Reverse(all).Select(static one => $"Destroy: {one.OrNull()?.Name}")) : "Destroy: NONE";

    protected override void OnExecute()
    {
        // The loop runs over a reversed copy, so the list itself is neither reordered nor emptied,
        // and it keeps entries for the destroyed objects. Entries that are already gone are
        // skipped.
        foreach (var one in Enumerable.Reverse(sceneObjects.Value ?? []))
        {
            if (immediately)
                one.OrNull()?.DestroyNow();
            else
                one.OrNull()?.Destroy();
        }
        EndAction();
    }
}

/// <summary>Sets whether players can go on harvesting without letting go of the key.</summary>
[NotYetUsed("For quests that change how a thing is harvested.")]
public sealed class SetInteractableContinuousHarvest : ActionTask
{
    public Interactable[] interactables = [];
    public bool enable;

    public override string Info => $"{(enable ? "Sets" : "Clears")} interactables continuous harvest flag";

    protected override void OnExecute()
    {
        foreach (var one in interactables.Reverse())
            one.OrNull()?.SetContinuousHarvest(enable);
        EndAction();
    }
}
