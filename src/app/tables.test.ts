import { server } from '@/services/endpoints'
import { strings } from './strings'

it('has no text that is empty or starts or ends with a space', () => {
  expect(Object.entries(strings).filter(([, text]) => !text || text !== text.trim())).toEqual([])
})

it('has only endpoint paths that stay below the server’s address and contain no query', () => {
  expect(Object.entries(server).filter(([, path]) => !/^\w[\w-]*(\/[\w.{}-]+)+$/.test(path))).toEqual([])
})

it('has no two endpoints with the same path, except on purpose', () => {
  const paths = Object.values(server)
  expect(paths.filter((path, place) => paths.indexOf(path) < place)).toEqual(['api/v1/setting'])
})
