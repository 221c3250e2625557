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

/** Lengthens a list to so many entries, each a copy of one of its first ones with an id of its own. */
export function fillUp<T>(list: T[], count: number, copyOf: (entry: T, id: number) => T) {
  const samples = [...list]
  for (let place = samples.length; place < count; place += 1) {
    const sample = samples[place % samples.length]
    if (sample) list.push(copyOf(sample, 1000 + place))
  }
}
