/** An entry of the device's address book */
export type DeviceContact = {
  id: string
  givenName?: string | null
  familyName?: string | null
  phones: { label?: string | null; number?: string | null }[]
}

/** Why the app needs the contacts. Android shows this if the user has refused before. */
export type Rationale = { title: string; message: string; buttonPositive: string }
