/// <summary>Something whose contents can be filtered. Filters are texts of the form "Colour/Red".</summary>
public interface IFilterable : IComponent
{
    List<string> SupportedFilters { get; }
    void AddFilter(string inFilter);
    void RemoveFilter(string inFilter);
}
