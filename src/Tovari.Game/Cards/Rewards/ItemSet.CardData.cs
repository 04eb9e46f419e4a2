/*
 * Entry data for a card. The constructor checks nothing: ItemSet.AddCard makes sure that the type
 * id exists before it builds one.
 */
namespace Tovari;

public partial class ItemSet
{
    [WireType]
    public partial class CardData(int typeId, int exp, int limitBreakCount, List<int>? cardAbilityParamaterTypeIdList) : ContentData
    {
        public int TypeId { get; private set; } = typeId;

        public int Exp { get; private set; } = exp;

        /// <summary>
        /// CreateByCardType passes this through unchanged.
        /// </summary>
        public int LimitBreakCount { get; private set; } = limitBreakCount;

        /// <summary>Abilities that the card brings unlocked; null for none.</summary>
        public List<int>? CardAbilityParamaterTypeIdList { get; private set; } = cardAbilityParamaterTypeIdList;
    }
}
