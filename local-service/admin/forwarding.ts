import { isRecord, ofClients, type Field } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'
import { Refusal, WrongRequest } from '../core/refusals'
import type { Client, Office } from '../core/state'

type Setting = Record<string, unknown>

const options = [
  { code: 'DNTFWD', description: 'Do not forward messages' },
  { code: 'FWDALL', description: 'Forward all messages' },
  { code: 'FWDAFT', description: 'Forward after business hours' },
]

/** The saved forwarding settings, by office id. An office that isn't here has the default settings. */
const savedOf = perClient(() => new Map<number, Setting>())

const settingOf = (client: Client, { id, name, forwardsTexts }: Office): Setting => ({
  ...(savedOf(client).get(id) ?? {
    officeSettingId: 5000 + id,
    messageForwardingOption: forwardsTexts ? 'FWDALL' : 'DNTFWD',
    forwardsPictures: id % 2 === 1,
  }),
  officeId: id,
  officeName: name,
})

const settingList: Field<Setting[]> = {
  is: 'the JSON text of a list of records',
  read(value) {
    try {
      const sent: unknown = JSON.parse(String(value))
      return Array.isArray(sent) && sent.every(isRecord) ? sent : undefined
    } catch {
      return undefined
    }
  },
}

export const forwardingEndpoints = [
  endpoint('GET mossgate/getOfficeSettings.json', {
    query: ofClients,
    answer: ({ clients }) => ({
      officeSettings: clients.flatMap((client) => client.offices.map((office) => settingOf(client, office))),
    }),
  }),

  endpoint('GET mossgate/getMessageForwardingOptions.json', {
    query: ofClients,
    answer: () => ({ messageForwardingOptionsList: options }),
  }),

  endpoint('POST mossgate/updateOfficeSetting.json', {
    query: { ...ofClients, officeSetting: settingList },
    answer({ clients, query }) {
      const offices = clients.flatMap((client) => client.offices.map((office) => ({ client, office })))
      const changes = query.officeSetting.map((setting) => {
        const named = offices.find(({ office }) => String(office.id) === String(setting.officeId))
        if (!named) throw new Refusal('One of these offices no longer exists.')
        if (!options.some(({ code }) => code === setting.messageForwardingOption))
          throw new WrongRequest('messageForwardingOption must be one of the listed codes.')
        return { ...named, setting }
      })
      for (const { client, office, setting } of changes) savedOf(client).set(office.id, setting)
      return {}
    },
  }),
]
