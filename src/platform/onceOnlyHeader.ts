import { Platform } from 'react-native'

/**
 * Marks a request that must not be sent twice. Only Android's HTTP client repeats writes by itself; the interceptor in
 * `modules/once-only` reads this header and removes it, so the server never sees it.
 */
export const onceOnlyHeader: Record<string, string> = Platform.OS === 'android' ? { 'Quillory-Once-Only': '1' } : {}
