import { server } from '@/services/endpoints'
import { strings } from './strings'

it('has no text that is blank or has blanks at its ends', () => {
  expect(Object.entries(strings).filter(([, text]) => !text || text !== text.trim())).toEqual([])
})

it('knows only paths that stay below the server’s address and leave the query to the encoder', () => {
  expect(Object.entries(server).filter(([, path]) => !/^\w[\w-]*(\/[\w.{}-]+)+$/.test(path))).toEqual([])
})

it('sends two calls to one path only where that is meant', () => {
  const paths = Object.values(server)
  expect(paths.filter((path, place) => paths.indexOf(path) < place)).toEqual(['api/v1/setting'])
})
