using static BuildersFollyData;

/// <summary>Explains how a product is made. Players can press each ingredient to see how that is made.</summary>
public class BuildersFollyUI_RecipeWindow : BehaviourBase
{
    public SceneObject recipeWindowBackButton;
    public BuildersFollyUI_Good output;

    /// <summary>What the product is made of, with an arrow. Hidden for materials.</summary>
    public SceneObject ingredients;
    public BuildersFollyUI_Good[] inputs = [];

    /// <summary>Explains a product that doesn't need a station.</summary>
    public SceneObject isMaterial;

    /// <summary>Reminds of the dyer if the customers want a colour.</summary>
    public SceneObject dyeHint;

    /// <summary>Hidden while a recipe is shown.</summary>
    public SceneObject infoWindow;

    private readonly List<BuildersFollyResource> _recipeResources = [];
    private BuildersFollyResource.EResourceColor _color;
    private bool _hidesInfo;

    public void Show(BuildersFollyLevel_Scriptable.BuildersFollyGoal goal)
    {
        _recipeResources.Clear();
        _color = goal.dyeColor;
        SceneObject.SetActive(true);
        _hidesInfo = infoWindow.ActiveSelf;
        infoWindow.SetActive(false);
        ShowRecipe(goal.goalResource, inReversing: false);
    }

    public void ShowRecipe(BuildersFollyResource resource, bool inReversing)
    {
        if (!inReversing)
            _recipeResources.Add(resource);
        bool isGoal = _recipeResources.Count == 1;
        recipeWindowBackButton.SetActive(!isGoal);
        // Only the product itself has the colour that the customers want.
        var color = isGoal ? _color : BuildersFollyResource.EResourceColor.White;
        output.Show(resource, color);
        dyeHint.SetActive(color != BuildersFollyResource.EResourceColor.White);
        ingredients.SetActive(resource.input.Length > 0);
        isMaterial.SetActive(resource.requiredStation == EStationType.Resource);
        for (int i = 0; i < inputs.Length; i++)
        {
            inputs[i].SceneObject.SetActive(i < resource.input.Length);
            inputs[i].Show(resource.input.ElementAtOrDefault(i), BuildersFollyResource.EResourceColor.White);
        }
    }

    [Callable]
    public void BtnClicked_RecipieBack()
    {
        _recipeResources.RemoveAt(_recipeResources.Count - 1);
        ShowRecipe(_recipeResources[^1], inReversing: true);
    }

    [Callable]
    public void BtnClicked_RecipeClosed()
    {
        SceneObject.SetActive(false);
        infoWindow.SetActive(_hidesInfo);
    }
}
