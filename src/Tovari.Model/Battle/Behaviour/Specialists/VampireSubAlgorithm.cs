namespace Tovari;

/// <summary>Infects the units and buildings that the unit hits. When an infected element is destroyed, new units appear there.</summary>
public class VampireSubAlgorithm : SummonerSubAlgorithm
{
    private const int FRAMES_PER_SUMMON = 5;

    private static readonly int[] pseudoRandomX = [-1, 2, 1, -2, 0, 1, -1];
    private static readonly int[] pseudoRandomY = [1, -1, 2, 0, -2, 1, -1, 2, 1, -1, -2];

    public override void Initialize(Algorithm parent, Unit unit)
    {
        base.Initialize(parent, unit);
        RegisterOnDealtDamage(OnDealtDamage);
    }

    private void OnDealtDamage(FieldElement elem)
    {
        var count = elem switch
        {
            Unit => 1,
            Building => unit.SubAbilityValue,
            _ => 0,
        };
        if (count >= 1)
            elem.Infect(new ParasiteData(count, this, elem));
    }

    /// <summary>The infection of one element.</summary>
    public class ParasiteData(int count, VampireSubAlgorithm parasite, FieldElement target) : IComparable<ParasiteData>
    {
        private readonly BattleSide battleSide = parasite.unit.BattleSide;
        private readonly Card summonCard = parasite.childCard;
        private int count = count;
        private int timer;
        private uint posCounter = (uint)target.MapPosition;

        /// <summary>Returns a positive number if the other infection replaces this one.</summary>
        public int CompareTo(ParasiteData? other)
        {
            if (other == null || other.battleSide != battleSide)
                return 1;
            return other.count != count ? other.count - count : other.summonCard.Type.Id - summonCard.Type.Id;
        }

        /// <summary>Called in every frame after the infected element was destroyed, until all new units have appeared.</summary>
        public void LogicUpdate()
        {
            var field = target.Field;
            if (count <= 0)
            {
                field.SafeRemoveTask(LogicUpdate);
                return;
            }
            if (--timer > 0)
                return;
            (count, timer) = (count - 1, FRAMES_PER_SUMMON);
            var pos = target.GetCenterPositionInt();
            var mustShift = target is not Unit || field.Units[battleSide.OtherSide()].GetByPosition(pos).Count > 0;
            SummonChild(field, pos, summonCard, battleSide, ref posCounter, mustShift, pseudoRandomX, pseudoRandomY);
        }
    }
}
