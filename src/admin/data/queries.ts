import { keepPreviousData } from '@tanstack/react-query'
import { changed } from '@/calls/changed'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import {
  getAllDataFilesGrid,
  getAllDataRows,
  getAllMetadata,
  type DataFileType,
  type DataPage,
} from '@/services/dataFiles'

export const useDataFiles = () => useQuery({ queryKey: ['dataFiles'], queryFn: () => dataOf(getAllDataFilesGrid()) })

export const useColumns = (file: DataFileType) =>
  useQuery({ queryKey: ['dataColumns', file.fileTypeId], queryFn: () => dataOf(getAllMetadata(file)), gcTime: 0 })

/** Returns the previous page's rows until the requested page has loaded. */
export const useRows = (file: DataFileType, page: DataPage) =>
  useQuery({
    queryKey: ['dataRows', file.fileTypeId, page],
    queryFn: () => dataOf(getAllDataRows(file, page)),
    placeholderData: keepPreviousData,
    gcTime: 0,
  })

export const rowsChanged = () => changed(['dataRows'])
