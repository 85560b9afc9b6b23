/// <summary>The shape of a piece: one, two or three cells. <see cref="RuneShapes"/> knows where they lie.</summary>
public enum RuneGroupType
{
    Single = 0,
    Double_Vertical = 1,
    Double_SlantUp = 2,
    Double_SlantDown = 3,
    Triple_Vertical = 4,
    Triple_SlantUp = 5,
    Triple_SlantDown = 6,
    Triple_ArchTop = 7,
    Triple_ArchBottom = 8,
    Triple_ArchTopLeft = 9,
    Triple_ArchTopRight = 10,
    Triple_ArchBottomLeft = 11,
    Triple_ArchBottomRight = 12,
    Triple_TriRight = 13,
    Triple_TriLeft = 14,
}
