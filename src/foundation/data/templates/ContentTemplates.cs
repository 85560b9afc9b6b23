// Templates for values, lists and assets. Each field is a component of such a def.

[ChartTemplate("Bundle ID", "BundleID")]
public class BundleIDTemplate : ChartTemplateBase
{
    /// <summary>
    /// Its type name and field name go into the text that BuildFormat makes, so renaming either one
    /// changes LocalFormatHash.
    /// </summary>
    public BundleIDDefComponent? bundleIDDefComponent;
}

[ChartTemplate("Texture", "Texture")]
public class TextureTemplate : ChartTemplateBase
{
    /// <summary>
    /// The same single field as in BundleIDTemplate, so both templates get the same
    /// LocalFormatHash. The hash shows a change of format and does not tell one template from
    /// another.
    /// </summary>
    public BundleIDDefComponent? bundleIDDefComponent;
}

[ChartTemplate("Material", "Material/")]
public class MaterialTemplate : ChartTemplateBase
{
    public BundleIDDefComponent? bundleIDDefComponent;
}

[ChartTemplate("Model", "Model/", "CraftableItem")]
public class ModelTemplate : ChartTemplateBase
{
    public BundleIDDefComponent? bundleIDDefComponent;
}

[ChartTemplate("Image", "", "Image")]
public class ImageTemplate : ChartTemplateBase
{
    public BundleIDDefComponent? bundleIDDefComponent;
    /// <summary>
    /// BuildFormat does not sort the fields, so changing their order can change the hash too.
    /// </summary>
    public ImageDefComponent? imageDefComponent;
}

[ChartTemplate("Global", "", "Global")]
public class GlobalTemplate : ChartTemplateBase
{
    public GlobalDefComponent? globalDefComponent;
}

[ChartTemplate("List", "", "List")]
public class ListTemplate : ChartTemplateBase
{
    public ListDefComponent? listDefComponent;
}

[ChartTemplate("Chat Emoji", "", "Chat Emoji")]
public class ChatEmojiTemplate : ChartTemplateBase
{
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public ChatEmojiDefComponent? chatEmojiDefComponent;
}

[ChartTemplate("URL", "", "URL")]
public class URLTemplate : ChartTemplateBase
{
    public URLDefComponent? urlDefComponent;
}

[ChartTemplate("UserVar", "UserVar/", "Global")]
public class UserVarTemplate : ChartTemplateBase
{
    public UserVarDefComponent? userVarDefComponent;
}

[ChartTemplate("Dialog Event", "Event/", "Dialog")]
public class DialogEventTemplate : ChartTemplateBase
{
    public ExpressionDefComponent? expressionDefComponent;
    public AudioDefComponent? audioDefComponent;
    public AnimationTriggerDefComponent? animationTriggerDefComponent;
}

/// <summary>
/// Has no fields, so its hash equals that of MissingTemplate. GetChartTemplate finds it by its
/// class name, which must contain "Template" for ChartTemplates to list it.
/// </summary>
[ChartTemplate("No Template", "No Template/", "All")]
public class NoTemplate : ChartTemplateBase;

/// <summary>
/// Without this class, GetChartTemplate would log an error for an unknown name and return the first
/// template by label.
/// </summary>
[ChartTemplate("Missing Template", "Missing Template/", "All")]
public class MissingTemplate : ChartTemplateBase;
