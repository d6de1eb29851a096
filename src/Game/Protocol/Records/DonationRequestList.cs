namespace Pellorin.Protocol;

/// <summary>The open requests in which members of the player's tribe ask each other for items.</summary>
public partial class DonationRequestList : Record
{
    [Required(870)] public partial List<DonationRequest> DonationRequests { get; set; }
}
