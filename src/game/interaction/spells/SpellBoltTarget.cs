/// <summary>Marks an object that spell bolts can hit. A hit uses the interactable on the same object.</summary>
public class SpellBoltTarget : ManagedBehaviour;
