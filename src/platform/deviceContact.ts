/** An entry of the device's address book */
export type DeviceContact = {
  id: string
  givenName?: string | null
  familyName?: string | null
  phones: { label?: string | null; number?: string | null }[]
}

/** Why the app asks, where the system lets it say so. */
export type Rationale = { title: string; message: string; buttonPositive: string }
