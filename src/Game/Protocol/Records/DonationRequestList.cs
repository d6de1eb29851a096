namespace Pellorin.Protocol;

/// <summary>The open requests for items in the player's tribe.</summary>
public partial class DonationRequestList : Record
{
    [Required(870)] public partial List<DonationRequest> DonationRequests { get; set; }
}
