import { phoneTree, tabletTree, type Tree } from './trees'

const routesIn = ({ root, tabs, splits }: Tree) =>
  new Set([...root, ...[...Object.values(tabs), ...Object.values(splits)].flatMap(allOf)])

const allOf = (branch: Tree['tabs'][keyof Tree['tabs']]) =>
  Array.isArray(branch) ? branch : [...branch.master, ...branch.detail]

it('phones and tablets have the same screens, except for the sign-up on phones', () => {
  const [phone, tablet] = [routesIn(phoneTree), routesIn(tabletTree)]
  expect([...phone].filter((route) => !tablet.has(route))).toEqual(['Signup', 'Signup2', 'Signup3', 'Signup4'])
  expect([...tablet].filter((route) => !phone.has(route))).toEqual(['EmptyDialog'])
})
