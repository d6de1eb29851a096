namespace Pellorin.Protocol;

/// <summary>The open donation requests of the player's tribe.</summary>
public partial class DonationRequestList : Record
{
    [Required(870)] public partial List<DonationRequest> DonationRequests { get; set; }
}
