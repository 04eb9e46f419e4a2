namespace Tovari;

/// <summary>The wind of a sweeper: damages what it passes and takes small units along.</summary>
public partial class SweptWind : StraightMove, IShell
{
    public SweptWind(Field field, Unit unit, FieldElement target, VectorFixedPoint3 source, VectorFixedPoint3 destination)
        : base(field, source, destination, FixedPoint.ONE, true) => throw new NotImplementedException();

    public ActionWrapper<IShell> HitObservers { get; set; } = new();

    public ActionWrapper<FieldElement> HitElemObservers { get; set; } = new();

    public FieldElement? TargetElement => throw new NotImplementedException();

    public FieldElement? OwnerElement => throw new NotImplementedException();

    public bool MuteSE => false;
}
