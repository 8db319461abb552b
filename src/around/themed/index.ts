/** The controls of the general design theme. */
export {Badge} from './Badge';
export {Button} from './Button';
export {buttonVariants} from './buttonVariants';
export {
  Card,
  CardAction,
  CardContent,
  CardDescription,
  CardFooter,
  CardHeader,
  CardTitle,
} from '@/ui/themed/Card';
export {Input} from './Input';
