import { IconMail, IconPhone } from '@tabler/icons-react'
import { telephoneLink } from '../day'
import classes from './ContactLinks.module.css'

export const PhoneLink = ({ number }: { number: string }) => (
  <a className={classes.link} href={telephoneLink(number)}>
    <IconPhone aria-hidden /> <span>{number}</span>
  </a>
)

export const MailLink = ({ address }: { address: string }) => (
  <a className={classes.link} href={`mailto:${encodeURIComponent(address).replaceAll('%40', '@')}`}>
    <IconMail aria-hidden /> <span>{address}</span>
  </a>
)
