import { useQuery } from '@tanstack/react-query'
import { dataOf } from '@/calls/runCall'
import { getMessageForwardingOptions, getOfficeSettings } from '@/services/offices'

export const useOfficeSettings = () =>
  useQuery({ queryKey: ['forwarding', 'offices'], queryFn: () => dataOf(getOfficeSettings()), gcTime: 0 })

export const useForwardingOptions = () =>
  useQuery({ queryKey: ['forwarding', 'options'], queryFn: () => dataOf(getMessageForwardingOptions()) })
