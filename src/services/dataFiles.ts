import type { Id, Sparse } from './records'
import { get, post } from './send'

/** One kind of the business's own data, such as its tax returns. */
export type DataFileType = Sparse<{
  fileTypeId: Id
  fileType: string
  countRecords: number | string
  lastUpdateDate: string
}>

export type DataFileHeader = { fieldName: string } & Sparse<{ displayName: string }>

export type DataCell = string | number | null

/** In the order of the headers. The first cell is the record's id. */
export type DataFileRow = DataCell[]

export type DataCellChange = { dataRecordId: DataCell; fieldName: string; newValue: string; oldValue: DataCell }

const ofFile = ({ fileTypeId }: DataFileType) => ({ fileTypeId: fileTypeId ?? '' })

export const getAllDataFilesGrid = () =>
  get('getDataFilesGrid', {}, { data: (reply: Sparse<{ fileGridList: DataFileType[] }>) => reply.fileGridList ?? [] })

export const getAllDataFileHelp = ({ fileTypeId }: DataFileType) =>
  get(
    'getDataFileHelp',
    { ty_year: fileTypeId ?? '' },
    { data: (reply: Sparse<{ helpHTML: string }>) => reply.helpHTML },
  )

export const getAllMetadata = (file: DataFileType) =>
  get('getMetaData', ofFile(file), { data: (reply: Sparse<{ headers: DataFileHeader[] }>) => reply.headers ?? [] })

/** Pages count from 1. */
export type DataPage = { pageSize: number; pageNum: number; searchFor: string }

export const getAllDataRows = (file: DataFileType, page: DataPage) =>
  get(
    'getDataRows',
    { ...ofFile(file), ...page },
    { data: (reply: Sparse<{ fileData: DataFileRow[] }>) => reply.fileData ?? [] },
  )

export const updateCells = (file: DataFileType, dataCells: DataCellChange[]) =>
  post('updateCells', ofFile(file), { body: { dataCells } })

/** One record, in spite of the names. */
export const deleteRows = (file: DataFileType, [dataRecordIds]: DataFileRow) =>
  post('deleteRows', ofFile(file), { body: { dataRecordIds } })
