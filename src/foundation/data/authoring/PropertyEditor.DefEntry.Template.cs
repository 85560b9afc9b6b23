using System.Reflection;

// What an entry has from its template.
public static partial class PropertyEditor
{
    public partial class DefEntry
    {
        /// <summary>The template says which components the definition has.</summary>
        public ChartTemplate Template
        {
            get => _template is { } known && known.templateType.Name == TemplateClass ? known : _template = GetChartTemplate(TemplateClass);
            set
            {
                if (TemplateClass == value.templateType.Name)
                    return;
                IsDirty = true;
                TemplateClass = value.templateType.Name;
                _userSetNewTemplateClass = true;
                MapComponentsToTemplate();
                value.templateInstance.OnChangeTemplate(this);
                IsDirty = true;
            }
        }

        /// <summary>Adds the components that the template names and sorts them as it does. Drops others, unless a developer has added them.</summary>
        /// <returns>Whether components were added.</returns>
        public bool MapComponentsToTemplate()
        {
            if (HasUnknownTemplate)
                return false;
            var wanted = Template.defComponentTypes.ConvertAll(static type => type.Name);
            var missing = wanted.FindAll(name => GetDefEntryComponent(name) is null);
            _components.AddRange(missing.Select(name => new DefEntryComponent(this, name)));
            var sorted = wanted.ConvertAll(name => GetDefEntryComponent(name)!);
            sorted.AddRange(_components.Where(component => component.ComponentIsCustom && !sorted.Contains(component)).ToList());
            _components.Clear();
            _components.AddRange(sorted);
            return missing.Count > 0;
        }

        /// <summary>The buttons that the template has for its definitions.</summary>
        public IEnumerable<(string Label, Action Press)> Buttons()
        {
            var template = Template;
            foreach (var method in template.templateType.GetMethods())
            {
                if (method.GetCustomAttribute<TemplateButtonAttribute>() is { } button)
                    yield return (button.label, () => method.Invoke(template.templateInstance, [this]));
            }
        }

        public IEnumerable<DefEntryComponent> TemplateComponents =>
            Template.defComponentTypes.Select(type => GetDefEntryComponent(type.Name)).OfType<DefEntryComponent>();

        public IEnumerable<DefEntryComponent> CustomComponents => _components.Except(TemplateComponents);

        /// <summary>Whether the components were written with another version of their classes.</summary>
        public bool FormatIsDifferentFromCode => TemplateFormatHash != Template.templateInstance.LocalFormatHash;

        /// <summary>Definitions in another format can't be edited until they are repaired: fields could get lost unseen.</summary>
        public bool IsWrongFormat => TemplateClass.Length > 0 && !_userSetNewTemplateClass && TemplateClass != nameof(NoTemplate)
            && TemplateFormatHash != CachedNoTemplateHash() && TemplateFormatHash != CachedMissingTemplateHash() && FormatIsDifferentFromCode;

        /// <summary>
        /// This game doesn't know the template, or somebody with a newer version of the game has accepted the format of this definition. Repairing
        /// it here would lose what this version doesn't know.
        /// </summary>
        public bool IsFromNewerGame => IsWrongFormat && (HasUnknownTemplate
            || parentChart.parentProject.GetFormatForTemplateClass(TemplateClass).Format?.templateFormatHash == TemplateFormatHash);

        private bool HasUnknownTemplate => Template.templateInstance is MissingTemplate;

        /// <summary>The format in which the definition is written here. That of an unknown template stays as it is.</summary>
        private string WrittenFormatHash => HasUnknownTemplate ? TemplateFormatHash : Template.templateInstance.LocalFormatHash;

        /// <summary>Brings the components into today's format, and lets all fields correct their values.</summary>
        public void Repair()
        {
            MapComponentsToTemplate();
            _components.ForEach(static component => component.InternalRepair());
            TemplateFormatHash = WrittenFormatHash;
            IsDirty = true;
        }

        private bool HasTemplate => Template.templateInstance is not NoTemplate;

        public string FullDefName => Template.templateInstance.DefNamePrefix(this) + _defName;
        public string TemplateCategoryName => Template.attribute.category;
        public string FullCategoryName => _fullCategoryName ??= (HasTemplate ? Template.attribute.category : "") + _defName;

        /// <summary>What searches look through: the name, the template and the classes of the components.</summary>
        public string SearchLabel => (_defName + (HasTemplate ? $" ({Template.attribute.label})" : "")
            + string.Concat(_components.Select(static component => $" [{component.ComponentClass}]"))).ToLowerInvariant();
    }
}
