namespace Tovari;

public partial class Unit : FieldElement
{
    public virtual Card Card => throw new NotImplementedException();

    public virtual int MinRange => throw new NotImplementedException();

    public virtual VectorFixedPoint2 Position => throw new NotImplementedException();

    public virtual RangeCondition RangeCondition => throw new NotImplementedException();

    public virtual Algorithm? Algorithm => throw new NotImplementedException();
}
