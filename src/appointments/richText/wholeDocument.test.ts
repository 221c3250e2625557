import { aroundBody } from './wholeDocument'

it.each([
  ['<p>Hello</p>', '', ''],
  ['', '', ''],
  ['<!doctype html><html><head><title>Hi</title></head>\n<body style="color: red">|<p>Hi</p>|</body></html>\n'],
  ['<HTML><!-- <body> --><style>a > b {}</style><BODY data-note="1 > 0">|<b>Hi</b><!-- </body> -->|</BODY></HTML>'],
  ['<head><style>p {}</style></head>|<p>Hi</p>|'],
  ['<html lang="en">|<p>Hi</p>|</html>'],
])('splits %s', (marked, ...parts) => {
  const [before, , after] = marked.includes('|') ? marked.split('|') : [parts[0], '', parts[1]]
  expect(aroundBody(marked.replaceAll('|', ''))).toEqual({ before, after })
})
