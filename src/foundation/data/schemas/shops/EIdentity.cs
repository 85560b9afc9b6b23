/// <summary>The kinds of goods that shops sell.</summary>
public enum EIdentity
{
    NONE = 0,
    ACCESSORY = 1,
    DYE = 2,
    SANCTUARY = 3,
    PATTERN = 4,
    INGREDIENT = 5,
    UNCRAFTING = 6,
    BLACKMARKET = 7,
    SKYMERCHANT_CLOTHING = 8,
    SKYMERCHANT_FURNITURE = 9,
    SKYMERCHANT_DYE = 10,
}
