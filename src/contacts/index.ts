export { ContactsHeader } from './ContactsHeader'
