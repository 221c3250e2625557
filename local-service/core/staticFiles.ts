import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { basename, extname, join, normalize } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import { Hono } from 'hono'
import { uploadPath } from './uploads'

const browserApp = process.env.QUILLORY_WEB_DIR || join(__dirname, '../../dist-web')
const sampleFiles = join(__dirname, '../files')

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.pdf': 'application/pdf',
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
}
const typeOf = (path: string) => types[extname(path).toLowerCase()] ?? 'application/octet-stream'

/** Whether the file's name contains a hash of its content. Browsers may cache such a file forever. */
const isHashed = (path: string) => /[.-][\da-f]{20,}\./.test(path)

const compressions = {
  br: (bytes: Buffer) => promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: (bytes: Buffer) => promisify(gzip)(bytes),
}
const compressed = new Map<string, Promise<Buffer<ArrayBuffer>>>()

/** Serves attachments and library files under `/files`, and the app's browser build under every other path. */
export const staticFiles = new Hono()
  .get('/files/:name', async (context) => {
    const name = basename(context.req.param('name'))
    const path = [uploadPath(name), join(sampleFiles, name)].find(existsSync)
    if (!path) return context.text('There is no such file.', 404)
    return context.body(await readFile(path), 200, {
      'Content-Type': typeOf(path),
      // Anyone may have uploaded this file. If it is an HTML page, it must not run with the rights of the app's own pages.
      'Content-Security-Policy': 'sandbox',
      'X-Content-Type-Options': 'nosniff',
    })
  })
  .get('*', async (context) => {
    const requested = join(browserApp, normalize(decodeURIComponent(context.req.path)))
    const path = extname(requested) ? requested : join(browserApp, 'index.html')
    if (!existsSync(path)) {
      const isBuilt = existsSync(join(browserApp, 'index.html'))
      return context.text(isBuilt ? 'There is no such file.' : 'Build the app first: npm run build:web', 404)
    }
    context.header('Content-Type', typeOf(path))
    context.header('Cache-Control', isHashed(path) ? 'public, max-age=31536000, immutable' : 'no-cache')
    const accepted = context.req.header('Accept-Encoding') ?? ''
    const encoding = (['br', 'gzip'] as const).find((name) => accepted.includes(name))
    if (!encoding || !isHashed(path) || !/javascript|css|json|svg|ttf/.test(typeOf(path)))
      return context.body(await readFile(path))
    const key = `${encoding} ${path}`
    const bytes = compressed.get(key) ?? readFile(path).then(compressions[encoding])
    compressed.set(key, bytes)
    bytes.catch(() => compressed.delete(key)) // the read fails while a new build replaces the old one
    context.header('Content-Encoding', encoding)
    context.header('Vary', 'Accept-Encoding')
    return context.body(await bytes)
  })
