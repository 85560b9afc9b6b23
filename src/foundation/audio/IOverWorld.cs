/// <summary>Something that players see in front of the world, with a camera of its own. It has no place there from which it could be heard.</summary>
public interface IOverWorld;
