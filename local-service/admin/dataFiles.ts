import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import dayjs from 'dayjs'
import { isRecord, list, text, tokenId, whole } from '../core/fields'
import { endpoint, openEndpoint } from '../core/http'
import { fillUp, perClient } from '../core/perClient'
import { Refusal, WrongRequest } from '../core/refusals'
import { accountOf, type Client, type User } from '../core/state'
import { assertMay } from './checks'
import { sampleFiles, type DataFile } from './dataSample'

type Caller = { user: User; clients: Client[] }

const allFilesOf = perClient(sampleFiles)

/** Extends the client's first data file to 30 columns and `count` rows. */
export function addDataRows(client: Client, count: number) {
  const [file] = allFilesOf(client)
  if (!file) return
  const { columns, rows } = file
  for (let place = columns.length - 1; place <= 30; place += 1) {
    columns.splice(place, 0, `Amount ${place}`)
    for (const [turn, row] of rows.entries()) row.splice(place, 0, place * 10 + turn)
  }
  fillUp(rows, count, ([, ...cells], id) => [file.id * 10_000 + id, ...cells])
}

function filesOf({ user, clients }: Caller) {
  assertMay(user, 'Data Files')
  return allFilesOf(accountOf(clients))
}

function fileOf(caller: Caller, fileTypeId: number) {
  const file = filesOf(caller).find(({ id }) => id === fileTypeId)
  if (!file) throw new Refusal('This data file no longer exists.')
  return file
}

function rowOf({ rows }: DataFile, recordId: unknown) {
  const row = rows.find(([id]) => String(id) === String(recordId))
  if (!row) throw new Refusal('This record no longer exists.')
  return row
}

const fieldNameOf = (column: string) => column.toUpperCase().replaceAll(' ', '_')

/** Reads one changed cell, and refuses it if the file has a different old value by now. */
function changeOf(file: DataFile, sent: unknown) {
  if (!isRecord(sent) || typeof sent.newValue !== 'string' || !('oldValue' in sent))
    throw new WrongRequest('Each of dataCells needs dataRecordId, fieldName, newValue and oldValue.')
  const place = file.columns.map(fieldNameOf).indexOf(String(sent.fieldName))
  if (place < 1 || place === file.columns.length - 1) throw new WrongRequest('This column can’t be changed.')
  const row = rowOf(file, sent.dataRecordId)
  if (String(row[place] ?? '') !== String(sent.oldValue ?? ''))
    throw new Refusal('Somebody has changed this record in the meantime. Please open it again.')
  return { row, place, value: sent.newValue }
}

// This path must match the default in src/app/settings.ts.
const logoPath = '/service/images/help/verdalo/logo.png'

const helpOf = ({ title, columns }: DataFile) => `<!DOCTYPE html>
<html lang="en">
<head runat="server">
  <title>${title}</title>
  <style>body { font: 16px/1.5 sans-serif; color: #181A3B } h1 { font-size: 24px }</style>
</head>
<body>
  <img src="${logoPath}" alt="Quillory" width="64" height="64">
  <h1>${title}</h1>
  <p>Export this file from your office software as CSV, with one record in each line and these columns:</p>
  <ol>${columns
    .slice(1, -1)
    .map((column) => `<li>${column}</li>`)
    .join('')}</ol>
  <p>Campaigns read it every night. A record without a mobile number gets no texts.</p>
</body>
</html>`

const ofFile = { tokenId, fileTypeId: whole }

export const dataFileEndpoints = [
  endpoint('GET mossgate/getDataFilesGrid.json', {
    query: { tokenId },
    answer: ({ user, clients }) => ({
      fileGridList: filesOf({ user, clients }).map(({ id, title, rows, changedAt }) => ({
        fileTypeId: id,
        fileType: title,
        countRecords: rows.length > 0 ? String(rows.length) : null,
        lastUpdateDate: changedAt && dayjs(changedAt).format('MM/DD/YYYY hh:mm A'),
      })),
    }),
  }),

  endpoint('GET mossgate/getDataFileHelp.json', {
    query: { tokenId, ty_year: whole },
    answer: (call) => ({ helpHTML: helpOf(fileOf(call, call.query.ty_year)) }),
  }),

  // The app appends the path to a server address that ends in a slash, so requests come with two slashes.
  openEndpoint(`GET ${logoPath}`, {
    answer: async ({ context }) =>
      context.body(await readFile(join(__dirname, '../files/help-logo.png')), 200, { 'Content-Type': 'image/png' }),
  }),

  endpoint('GET mossgate/dataFiles/getMetaData.json', {
    query: ofFile,
    answer: (call) => ({
      headers: fileOf(call, call.query.fileTypeId).columns.map((column) => ({
        fieldName: fieldNameOf(column),
        displayName: column,
      })),
    }),
  }),

  endpoint('GET mossgate/dataFiles/getDataRows.json', {
    query: { ...ofFile, pageSize: whole, pageNum: whole, searchFor: text },
    answer(call) {
      const { fileTypeId, pageSize, pageNum, searchFor } = call.query
      if (pageNum < 1) throw new WrongRequest('pageNum counts from 1.')
      const searchText = searchFor.trim().toLowerCase()
      const rows = fileOf(call, fileTypeId).rows.filter((row) =>
        row.slice(1, -1).join(' ').toLowerCase().includes(searchText),
      )
      return { fileData: rows.slice((pageNum - 1) * pageSize, pageNum * pageSize) }
    },
  }),

  endpoint('POST mossgate/dataFiles/updateCells.json', {
    query: ofFile,
    body: { dataCells: list },
    answer(call) {
      const file = fileOf(call, call.query.fileTypeId)
      const changes = call.body.dataCells.map((sent) => changeOf(file, sent))
      for (const { row, place, value } of changes) row[place] = value || null
      if (changes.length > 0) file.changedAt = Date.now()
      return {}
    },
  }),

  endpoint('POST mossgate/dataFiles/deleteRows.json', {
    query: ofFile,
    body: { dataRecordIds: whole },
    answer(call) {
      const file = fileOf(call, call.query.fileTypeId)
      file.rows.splice(file.rows.indexOf(rowOf(file, call.body.dataRecordIds)), 1)
      file.changedAt = Date.now()
      return {}
    },
  }),
]
