import type { Client } from './state'

/**
 * An area's own data for each account, made from its sample when it is first asked for. A reset makes new accounts,
 * and so forgets it.
 */
export function perClient<Data>(sample: (client: Client) => Data) {
  const known = new WeakMap<Client, Data>()
  return (client: Client): Data => {
    const data = known.get(client) ?? sample(client)
    known.set(client, data)
    return data
  }
}
