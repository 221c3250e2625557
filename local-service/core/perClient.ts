import type { Client } from './state'

/**
 * Keeps one area's data for each account. `sample` creates it when it is first read. `/dev/reset` replaces the `Client`
 * objects, which also drops the data kept for the old ones.
 */
export function perClient<Data>(sample: (client: Client) => Data) {
  const known = new WeakMap<Client, Data>()
  return (client: Client): Data => {
    const data = known.get(client) ?? sample(client)
    known.set(client, data)
    return data
  }
}

/** Extends `list` to `count` entries with copies of its present ones, each with a new id. */
export function fillUp<T>(list: T[], count: number, copyOf: (entry: T, id: number) => T) {
  const samples = [...list]
  for (let place = samples.length; place < count; place += 1) {
    const sample = samples[place % samples.length]
    if (sample) list.push(copyOf(sample, 1000 + place))
  }
}
