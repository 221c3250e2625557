import { filled, oneOf, text, tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { oneTimeCode } from './signIn'

/** The telecom (10DLC) registration of a business. */
export const brandEndpoints = [
  endpoint('GET mossgate/getTcrRegistrationStatus.json', {
    query: { tokenId },
    answer: ({ client }) => ({ TcrRegistration: client.isBrandFiled }),
  }),

  endpoint('POST mossgate/10Dlc/createBrand.json', {
    body: {
      brandRelationship: text,
      ein: text,
      companyName: text,
      referenceId: oneOf('59'),
      city: filled,
      state: filled,
      street: filled,
      postalCode: filled,
      email: filled,
      website: text,
      displayName: filled,
      mobilePhone: text,
      phone: filled,
      firstName: text,
      lastName: text,
      entityType: oneOf('PRIVATE_PROFIT', 'NON_PROFIT', 'GOVERNMENT', 'SOLE_PROPRIETOR'),
      country: filled,
      einIssuingCountry: filled,
      vertical: filled,
      tokenId,
    },
    answer({ body, client }) {
      const isPerson = body.entityType === 'SOLE_PROPRIETOR'
      if (isPerson && !(body.firstName.trim() && body.lastName.trim()))
        throw new Refusal("Please give the owner's name.")
      if (!isPerson && !/^\d{9}$/.test(body.ein)) throw new Refusal('An EIN has nine digits.')
      client.isBrandFiled = true
      return {}
    },
  }),

  endpoint('POST mossgate/10Dlc/soleProprietor/sendAuthenticationCode.json', {
    body: { tokenId, phoneNumber: filled },
    answer: () => ({}),
  }),

  endpoint('POST mossgate/10Dlc/soleProprietor/verifyAuthenticationCode.json', {
    body: { tokenId, phoneNumber: filled, authenticationCode: text },
    answer({ body }) {
      if (body.authenticationCode !== oneTimeCode) throw new Refusal('This code is not right. Please try again.')
      return {}
    },
  }),
]
