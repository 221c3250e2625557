import type { Content } from './writing'

type Filling = Pick<Content, 'text' | 'media'>

const joinWithSpace = (first: string, second: string) =>
  /\S$/.test(first) && /^\S/.test(second) ? `${first} ${second}` : first + second

/**
 * Inserts a canned message after what the user has entered. It replaces the last one, if the user hasn't changed the
 * text since that was inserted, nor removed one of its files.
 */
export function insertCanned({ text, media, inserted: last }: Filling & Pick<Content, 'inserted'>, canned: Filling) {
  const isReplaced = last && text === last.textAfter && last.media.every((file) => media.includes(file))
  const textBefore = isReplaced ? last.textBefore : text
  const otherMedia = isReplaced ? media.filter((file) => !last.media.includes(file)) : media
  const textAfter = joinWithSpace(textBefore, canned.text)
  const added = canned.media.filter((file) => !otherMedia.includes(file))
  return { text: textAfter, media: [...otherMedia, ...added], inserted: { textBefore, textAfter, media: added } }
}
